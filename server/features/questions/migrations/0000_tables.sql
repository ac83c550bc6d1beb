CREATE TABLE `answerUploads` (
	`userCode` text NOT NULL,
	`uploadKey` text NOT NULL,
	`savedCount` integer NOT NULL,
	PRIMARY KEY(`userCode`, `uploadKey`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `questionAnswers` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`questionID` integer NOT NULL,
	`plate` text NOT NULL,
	`createdAt` integer NOT NULL,
	`chosen` text NOT NULL,
	`isRight` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `questionAnswers_question` ON `questionAnswers` (`userCode`,`questionID`);--> statement-breakpoint
CREATE INDEX `questionAnswers_plate` ON `questionAnswers` (`userCode`,`plate`);--> statement-breakpoint
CREATE TABLE `questionMistakes` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`questionID` integer NOT NULL,
	`plate` text NOT NULL,
	`createdAt` integer NOT NULL,
	`chosen` text NOT NULL,
	`rightSince` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `questionMistakes_question` ON `questionMistakes` (`userCode`,`questionID`);--> statement-breakpoint
CREATE INDEX `questionMistakes_plate` ON `questionMistakes` (`userCode`,`plate`);--> statement-breakpoint
CREATE TABLE `practiceSettings` (
	`userCode` text PRIMARY KEY NOT NULL,
	`removeAfter` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `questionFeedback` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`questionID` integer NOT NULL,
	`content` text NOT NULL,
	`chosen` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `questionFeedback_question` ON `questionFeedback` (`questionID`);--> statement-breakpoint
CREATE TABLE `questionStars` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`questionID` integer NOT NULL,
	`plate` text NOT NULL,
	`createdAt` integer NOT NULL,
	`level` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `questionStars_question` ON `questionStars` (`userCode`,`questionID`);--> statement-breakpoint
CREATE INDEX `questionStars_plate` ON `questionStars` (`userCode`,`plate`);--> statement-breakpoint
CREATE TABLE `sungExercises` (
	`userCode` text NOT NULL,
	`exerciseID` integer NOT NULL,
	`isGood` integer NOT NULL,
	PRIMARY KEY(`userCode`, `exerciseID`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `trainingLevels` (
	`userCode` text NOT NULL,
	`pointID` text NOT NULL,
	`level` integer NOT NULL,
	PRIMARY KEY(`userCode`, `pointID`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
