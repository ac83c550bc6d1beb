CREATE TABLE `avatars` (
	`userCode` text PRIMARY KEY NOT NULL,
	`address` text NOT NULL,
	`changedAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
