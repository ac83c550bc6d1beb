CREATE TABLE `artScoreEntries` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`kind` text NOT NULL,
	`title` text NOT NULL,
	`amount` integer NOT NULL,
	`taskId` integer,
	`cycle` text,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `artScoreEntries_oncePerCycle` ON `artScoreEntries` (`userCode`,`taskId`,`cycle`);--> statement-breakpoint
CREATE TABLE `courseViews` (
	`courseId` integer NOT NULL,
	`date` text NOT NULL,
	`viewer` text NOT NULL,
	`plays` integer DEFAULT 0 NOT NULL,
	`seconds` integer DEFAULT 0 NOT NULL,
	`isComplete` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`courseId`, `date`, `viewer`),
	FOREIGN KEY (`viewer`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `creatorTaskCounts` (
	`userCode` text NOT NULL,
	`taskId` integer NOT NULL,
	`cycle` text NOT NULL,
	`count` integer NOT NULL,
	PRIMARY KEY(`userCode`, `taskId`, `cycle`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `seededCourseDays` (
	`author` text NOT NULL,
	`date` text NOT NULL,
	`courseId` integer NOT NULL,
	`plays` integer DEFAULT 0 NOT NULL,
	`validPlays` integer DEFAULT 0 NOT NULL,
	`viewers` integer DEFAULT 0 NOT NULL,
	`seconds` integer DEFAULT 0 NOT NULL,
	`completions` integer DEFAULT 0 NOT NULL,
	`replays` integer DEFAULT 0 NOT NULL,
	`likes` integer DEFAULT 0 NOT NULL,
	`comments` integer DEFAULT 0 NOT NULL,
	`shares` integer DEFAULT 0 NOT NULL,
	PRIMARY KEY(`author`, `date`, `courseId`),
	FOREIGN KEY (`author`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
ALTER TABLE `creatorApplications` ADD `acceptedAt` integer;