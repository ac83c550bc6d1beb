CREATE TABLE `examParticipants` (
	`userCode` text NOT NULL,
	`examId` integer NOT NULL,
	`isCertifiedType` text NOT NULL,
	PRIMARY KEY(`userCode`, `examId`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`examId`) REFERENCES `exams`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `exams` (
	`id` integer PRIMARY KEY NOT NULL,
	`examinationName` text NOT NULL,
	`startTime` text NOT NULL,
	`endTime` text NOT NULL,
	`roomCode` text NOT NULL
);
