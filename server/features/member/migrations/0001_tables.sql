CREATE TABLE `exchangeCodes` (
	`code` text PRIMARY KEY NOT NULL
);
--> statement-breakpoint
CREATE TABLE `invitations` (
	`invitee` text PRIMARY KEY NOT NULL,
	`inviter` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`invitee`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`inviter`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `invitations_inviter` ON `invitations` (`inviter`);--> statement-breakpoint
CREATE TABLE `inviteCodes` (
	`userCode` text PRIMARY KEY NOT NULL,
	`code` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `inviteCodes_code_unique` ON `inviteCodes` (`code`);--> statement-breakpoint
CREATE TABLE `redemptions` (
	`userCode` text NOT NULL,
	`code` text NOT NULL,
	`createdAt` integer NOT NULL,
	PRIMARY KEY(`userCode`, `code`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `vouchers` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`title` text NOT NULL,
	`days` integer NOT NULL,
	`source` text NOT NULL,
	`expiresAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `vouchers_user` ON `vouchers` (`userCode`);