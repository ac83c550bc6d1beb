CREATE TABLE `examineeScores` (
	`examineeId` integer NOT NULL,
	`judge` text NOT NULL,
	`score` real NOT NULL,
	`comment` text DEFAULT '' NOT NULL,
	PRIMARY KEY(`examineeId`, `judge`),
	FOREIGN KEY (`examineeId`) REFERENCES `roomExaminees`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`judge`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `examineeVideos` (
	`examineeId` integer NOT NULL,
	`take` integer NOT NULL,
	`address` text NOT NULL,
	`seconds` integer NOT NULL,
	PRIMARY KEY(`examineeId`, `take`),
	FOREIGN KEY (`examineeId`) REFERENCES `roomExaminees`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `roomExaminees` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`roomId` integer NOT NULL,
	`name` text NOT NULL,
	`sex` text NOT NULL,
	`track1` text DEFAULT '' NOT NULL,
	`key1` text DEFAULT '' NOT NULL,
	`track2` text DEFAULT '' NOT NULL,
	`key2` text DEFAULT '' NOT NULL,
	`pickedTrack` integer DEFAULT 0 NOT NULL,
	`trackNumber` text DEFAULT '' NOT NULL,
	`isAbsent` integer DEFAULT false NOT NULL,
	FOREIGN KEY (`roomId`) REFERENCES `testRooms`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `roomExaminees_name` ON `roomExaminees` (`roomId`,`name`);--> statement-breakpoint
CREATE TABLE `roomTeachers` (
	`roomId` integer NOT NULL,
	`userCode` text NOT NULL,
	`duty` text NOT NULL,
	PRIMARY KEY(`roomId`, `duty`, `userCode`),
	FOREIGN KEY (`roomId`) REFERENCES `testRooms`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `roomTeachers_user` ON `roomTeachers` (`userCode`);--> statement-breakpoint
CREATE TABLE `schoolDeals` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`schoolID` integer NOT NULL,
	`role` text NOT NULL,
	`contactsName` text NOT NULL,
	`contactsPhone` text NOT NULL,
	`contactsPosition` text NOT NULL,
	`status` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`schoolID`) REFERENCES `schools`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `schoolDeals_user` ON `schoolDeals` (`userCode`);--> statement-breakpoint
CREATE TABLE `schoolMembers` (
	`userCode` text NOT NULL,
	`schoolID` integer NOT NULL,
	`role` text NOT NULL,
	`sex` text DEFAULT '' NOT NULL,
	PRIMARY KEY(`userCode`, `schoolID`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`schoolID`) REFERENCES `schools`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `schoolMembers_school` ON `schoolMembers` (`schoolID`);--> statement-breakpoint
CREATE TABLE `schoolTests` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`schoolID` integer NOT NULL,
	`name` text NOT NULL,
	`professionId` integer NOT NULL,
	`typeId` integer NOT NULL,
	`isAnonymous` integer DEFAULT false NOT NULL,
	`startsAt` integer,
	`endsAt` integer,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`schoolID`) REFERENCES `schools`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `schoolTests_school` ON `schoolTests` (`schoolID`);--> statement-breakpoint
CREATE TABLE `schools` (
	`id` integer PRIMARY KEY NOT NULL,
	`name` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `testRooms` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`testId` integer NOT NULL,
	`name` text NOT NULL,
	`subjectId` integer NOT NULL,
	`startsAt` integer NOT NULL,
	`endsAt` integer NOT NULL,
	`takes` integer DEFAULT 1 NOT NULL,
	`maxSeconds` integer DEFAULT 360 NOT NULL,
	`hasPrompt` integer DEFAULT true NOT NULL,
	FOREIGN KEY (`testId`) REFERENCES `schoolTests`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `testRooms_test` ON `testRooms` (`testId`);