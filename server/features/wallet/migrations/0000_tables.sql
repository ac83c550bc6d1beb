CREATE TABLE `bankAccounts` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`owner` text NOT NULL,
	`type` text NOT NULL,
	`details` text NOT NULL,
	FOREIGN KEY (`owner`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `bankAccounts_owner` ON `bankAccounts` (`owner`);--> statement-breakpoint
CREATE TABLE `walletEntries` (
	`id` integer PRIMARY KEY NOT NULL,
	`owner` text NOT NULL,
	`kind` text NOT NULL,
	`cents` integer NOT NULL,
	`status` text DEFAULT 'done' NOT NULL,
	`purchaseId` integer,
	`payee` text,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`owner`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `walletEntries_purchaseId_unique` ON `walletEntries` (`purchaseId`);--> statement-breakpoint
CREATE INDEX `walletEntries_owner` ON `walletEntries` (`owner`,`createdAt`);