CREATE TABLE `creatorApplications` (
	`userCode` text PRIMARY KEY NOT NULL,
	`state` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
