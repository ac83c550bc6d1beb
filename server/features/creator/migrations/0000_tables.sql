CREATE TABLE `creatorApplications` (
	`userCode` text PRIMARY KEY NOT NULL,
	`state` integer NOT NULL,
	`specialID` integer DEFAULT 0 NOT NULL,
	`title` text DEFAULT '' NOT NULL,
	`introduction` text DEFAULT '' NOT NULL,
	`rating` real DEFAULT 5 NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
