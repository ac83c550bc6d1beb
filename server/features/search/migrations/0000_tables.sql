CREATE TABLE `searchHistory` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`keyword` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `searchHistory_once` ON `searchHistory` (`userCode`,`keyword`);