CREATE TABLE `banners` (
	`id` integer PRIMARY KEY NOT NULL,
	`placement` integer NOT NULL,
	`cover` text NOT NULL,
	`title` text NOT NULL,
	`subtitle` text NOT NULL,
	`source` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `coursePrices` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`courseId` integer NOT NULL,
	`totalCents` integer NOT NULL,
	`chargedCents` integer NOT NULL,
	`isTrialAllowed` integer DEFAULT false NOT NULL,
	`trialType` integer DEFAULT 1 NOT NULL,
	`trialValue` text DEFAULT '' NOT NULL,
	`remark` text DEFAULT '' NOT NULL,
	FOREIGN KEY (`courseId`) REFERENCES `courses`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `coursePrices_courseId_unique` ON `coursePrices` (`courseId`);--> statement-breakpoint
CREATE TABLE `coursePurchases` (
	`id` integer PRIMARY KEY NOT NULL,
	`courseId` integer NOT NULL,
	`buyer` text NOT NULL,
	`cents` integer NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`courseId`) REFERENCES `courses`(`id`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`buyer`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `coursePurchases_once` ON `coursePurchases` (`courseId`,`buyer`);--> statement-breakpoint
CREATE TABLE `courses` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`author` text NOT NULL,
	`title` text NOT NULL,
	`introduce` text DEFAULT '' NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`specialID` integer NOT NULL,
	`isCollection` integer NOT NULL,
	`state` integer NOT NULL,
	`plays` integer DEFAULT 0 NOT NULL,
	`publishedAt` integer,
	`updatedAt` integer NOT NULL,
	FOREIGN KEY (`author`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `courses_author` ON `courses` (`author`,`state`);--> statement-breakpoint
CREATE INDEX `courses_newest` ON `courses` (`state`,`publishedAt`);--> statement-breakpoint
CREATE TABLE `lessons` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`courseId` integer NOT NULL,
	`position` integer NOT NULL,
	`title` text NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`video` text DEFAULT '' NOT NULL,
	`stream` text DEFAULT '' NOT NULL,
	`seconds` integer DEFAULT 0 NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`courseId`) REFERENCES `courses`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `lessons_course` ON `lessons` (`courseId`,`position`);