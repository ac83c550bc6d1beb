CREATE TABLE `activeDays` (
	`userCode` text NOT NULL,
	`day` integer NOT NULL,
	`questions` integer DEFAULT 0 NOT NULL,
	`studySeconds` integer DEFAULT 0 NOT NULL,
	`videoSeconds` integer DEFAULT 0 NOT NULL,
	PRIMARY KEY(`userCode`, `day`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `announcedLevels` (
	`userCode` text PRIMARY KEY NOT NULL,
	`level` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `footprints` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`userCode` text NOT NULL,
	`kind` text NOT NULL,
	`target` text NOT NULL,
	`visitedAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `footprints_once` ON `footprints` (`userCode`,`kind`,`target`);