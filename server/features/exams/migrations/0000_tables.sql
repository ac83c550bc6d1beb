CREATE TABLE `examComments` (
	`entryId` integer NOT NULL,
	`judge` text NOT NULL,
	`comment` text NOT NULL,
	PRIMARY KEY(`entryId`, `judge`),
	FOREIGN KEY (`entryId`) REFERENCES `examEntries`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`judge`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `examEntries` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`examId` integer NOT NULL,
	`userCode` text NOT NULL,
	`role` text NOT NULL,
	`attemptsLeft` integer DEFAULT 3 NOT NULL,
	`uploadKey` text DEFAULT '' NOT NULL,
	`videoFile` text DEFAULT '' NOT NULL,
	`videoStream` text DEFAULT '' NOT NULL,
	`isHandedIn` integer DEFAULT false NOT NULL,
	`isShared` integer DEFAULT false NOT NULL,
	`isHidden` integer DEFAULT false NOT NULL,
	FOREIGN KEY (`examId`) REFERENCES `exams`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `examEntries_person` ON `examEntries` (`examId`,`userCode`);--> statement-breakpoint
CREATE INDEX `examEntries_user` ON `examEntries` (`userCode`);--> statement-breakpoint
CREATE TABLE `examMarks` (
	`entryId` integer NOT NULL,
	`judge` text NOT NULL,
	`markType` integer NOT NULL,
	`score` integer NOT NULL,
	`createdAt` integer NOT NULL,
	PRIMARY KEY(`entryId`, `judge`, `markType`),
	FOREIGN KEY (`entryId`) REFERENCES `examEntries`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`judge`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `exams` (
	`id` integer PRIMARY KEY NOT NULL,
	`creator` text NOT NULL,
	`certifiedType` text NOT NULL,
	`examinationName` text NOT NULL,
	`specialID` integer NOT NULL,
	`startTime` text NOT NULL,
	`totalTime` integer NOT NULL,
	`endsAt` integer NOT NULL,
	`roomCode` text NOT NULL,
	`roomPassword` text DEFAULT '' NOT NULL,
	`gradePattern` integer NOT NULL,
	FOREIGN KEY (`creator`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `exams_roomCode_unique` ON `exams` (`roomCode`);