CREATE TABLE `interactions` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	`isRead` integer DEFAULT false NOT NULL,
	`kind` text NOT NULL,
	`actor` text NOT NULL,
	`workType` text NOT NULL,
	`workId` integer NOT NULL,
	`commentId` integer DEFAULT 0 NOT NULL,
	`parentCommentId` integer DEFAULT 0 NOT NULL,
	`content` text DEFAULT '' NOT NULL,
	`image` text DEFAULT '' NOT NULL,
	`isDeleted` integer DEFAULT false NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`actor`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `interactions_reader` ON `interactions` (`userCode`,`createdAt`);--> statement-breakpoint
CREATE INDEX `interactions_work` ON `interactions` (`workType`,`workId`);--> statement-breakpoint
CREATE TABLE `systemMessages` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	`isRead` integer DEFAULT false NOT NULL,
	`messageType` integer NOT NULL,
	`bigMessageType` integer NOT NULL,
	`details` text NOT NULL,
	`examId` integer,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `systemMessages_reader` ON `systemMessages` (`userCode`,`createdAt`);