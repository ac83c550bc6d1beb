CREATE TABLE `certificates` (
	`userCode` text PRIMARY KEY NOT NULL,
	`name` text DEFAULT '' NOT NULL,
	`idCardNub` text DEFAULT '' NOT NULL,
	`portrait` text DEFAULT '' NOT NULL,
	`national` text DEFAULT '' NOT NULL,
	`realNameCheck` text DEFAULT '0' NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `grants` (
	`keyHash` text PRIMARY KEY NOT NULL,
	`value` text NOT NULL,
	`expiresAt` integer NOT NULL
);
--> statement-breakpoint
CREATE INDEX `grants_expiry` ON `grants` (`expiresAt`);