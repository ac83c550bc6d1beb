CREATE TABLE `applicationForms` (
	`userCode` text PRIMARY KEY NOT NULL,
	`state` integer NOT NULL,
	`submitted` text NOT NULL,
	`approved` text,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
