CREATE TABLE `activities` (
	`id` integer PRIMARY KEY NOT NULL,
	`publisher` text NOT NULL,
	`state` text NOT NULL,
	`title` text NOT NULL,
	`categoryId` integer,
	`description` text NOT NULL,
	`content` text NOT NULL,
	`coverImg` text DEFAULT '' NOT NULL,
	`organizer` text NOT NULL,
	`location` text NOT NULL,
	`latitude` real DEFAULT 0 NOT NULL,
	`longitude` real DEFAULT 0 NOT NULL,
	`startTime` integer NOT NULL,
	`endTime` integer NOT NULL,
	`enrollmentEndTime` integer NOT NULL,
	`maxEnrollment` integer NOT NULL,
	`tags` text DEFAULT '[]' NOT NULL,
	`files` text DEFAULT '[]' NOT NULL,
	`checkIn` text,
	`views` integer DEFAULT 0 NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`publisher`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `activities_state` ON `activities` (`state`,`startTime`);--> statement-breakpoint
CREATE TABLE `activityRegistrations` (
	`id` integer PRIMARY KEY NOT NULL,
	`activityId` integer NOT NULL,
	`userCode` text NOT NULL,
	`status` text NOT NULL,
	FOREIGN KEY (`activityId`) REFERENCES `activities`(`id`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `activityRegistrations_pair` ON `activityRegistrations` (`activityId`,`userCode`);--> statement-breakpoint
CREATE INDEX `activityRegistrations_user` ON `activityRegistrations` (`userCode`);