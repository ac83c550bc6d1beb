CREATE TABLE `accounts` (
	`userCode` text PRIMARY KEY NOT NULL,
	`phoneNumber` text NOT NULL,
	`phoneChangeTime` text DEFAULT '' NOT NULL,
	`nickname` text DEFAULT '' NOT NULL,
	`identity` text DEFAULT '101' NOT NULL,
	`isVip` text DEFAULT '0' NOT NULL,
	`email` text DEFAULT '' NOT NULL,
	`wechat` text DEFAULT '' NOT NULL,
	`passwordHash` text DEFAULT '' NOT NULL,
	`cancelled` integer DEFAULT false NOT NULL,
	`createdAt` integer NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `accounts_phone_in_use` ON `accounts` (`phoneNumber`) WHERE phoneNumber != '' and not cancelled;--> statement-breakpoint
CREATE INDEX `accounts_phone` ON `accounts` (`phoneNumber`);--> statement-breakpoint
CREATE INDEX `accounts_nickname` ON `accounts` (`nickname`);--> statement-breakpoint
CREATE INDEX `accounts_wechat` ON `accounts` (`wechat`);--> statement-breakpoint
CREATE TABLE `jobs` (
	`kind` text NOT NULL,
	`subject` text NOT NULL,
	`dueAt` integer NOT NULL,
	PRIMARY KEY(`kind`, `subject`)
);
--> statement-breakpoint
CREATE INDEX `jobs_due` ON `jobs` (`dueAt`);--> statement-breakpoint
CREATE TABLE `seededFeatures` (
	`name` text PRIMARY KEY NOT NULL
);
--> statement-breakpoint
CREATE TABLE `sessions` (
	`tokenHash` text PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`usedAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `sessions_user` ON `sessions` (`userCode`);--> statement-breakpoint
CREATE TABLE `uploads` (
	`id` text PRIMARY KEY NOT NULL,
	`owner` text NOT NULL,
	`type` text NOT NULL,
	`size` integer NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`owner`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
