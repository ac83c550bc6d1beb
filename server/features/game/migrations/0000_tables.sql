CREATE TABLE `gameLevels` (
	`userCode` text PRIMARY KEY NOT NULL,
	`myLevel` text DEFAULT '1' NOT NULL,
	`myScore` integer DEFAULT 0 NOT NULL,
	`maxScore` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
