CREATE TABLE `dressingItems` (
	`exchangeId` integer PRIMARY KEY NOT NULL,
	`itemType` integer NOT NULL,
	`itemName` text NOT NULL,
	`description` text NOT NULL,
	`imageUrl` text NOT NULL,
	`velMoraCost` integer NOT NULL,
	`stock` integer NOT NULL,
	`exchangedCount` integer NOT NULL,
	`isListed` integer DEFAULT false NOT NULL
);
--> statement-breakpoint
CREATE TABLE `pointsLedger` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`amount` integer NOT NULL,
	`balanceAfter` integer NOT NULL,
	`source` text NOT NULL,
	`remark` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `pointsLedger_user` ON `pointsLedger` (`userCode`,`createdAt`,`amount`);--> statement-breakpoint
CREATE TABLE `ownedDressingItems` (
	`userCode` text NOT NULL,
	`exchangeId` integer NOT NULL,
	`expiresAt` integer NOT NULL,
	`isWorn` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`userCode`, `exchangeId`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`exchangeId`) REFERENCES `dressingItems`(`exchangeId`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `pointsAccounts` (
	`userCode` text PRIMARY KEY NOT NULL,
	`freeDraws` integer DEFAULT 0 NOT NULL,
	`signReminder` integer DEFAULT false NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `dailySignIns` (
	`userCode` text NOT NULL,
	`date` text NOT NULL,
	`velMoraReward` integer NOT NULL,
	`lotteryChance` integer NOT NULL,
	PRIMARY KEY(`userCode`, `date`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `taskCompletions` (
	`userCode` text NOT NULL,
	`date` text NOT NULL,
	`taskType` integer NOT NULL,
	`subject` text NOT NULL,
	`isClaimed` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`userCode`, `date`, `taskType`, `subject`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `wonPrizes` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`prizeName` text NOT NULL,
	`imageUrl` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `wonPrizes_user` ON `wonPrizes` (`userCode`);