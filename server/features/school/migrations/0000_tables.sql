CREATE TABLE `schoolMembers` (
	`userCode` text NOT NULL,
	`schoolID` integer NOT NULL,
	`role` text NOT NULL,
	PRIMARY KEY(`userCode`, `schoolID`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`schoolID`) REFERENCES `schools`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `schoolMembers_school` ON `schoolMembers` (`schoolID`);--> statement-breakpoint
CREATE TABLE `schools` (
	`id` integer PRIMARY KEY NOT NULL,
	`name` text NOT NULL
);
