CREATE TABLE `comments` (
	`id` integer PRIMARY KEY NOT NULL,
	`workType` text NOT NULL,
	`workId` integer NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	`content` text NOT NULL,
	`mentions` text NOT NULL,
	`parentId` integer DEFAULT 0 NOT NULL,
	`answeredUser` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`answeredUser`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `comments_thread` ON `comments` (`workType`,`workId`,`parentId`);--> statement-breakpoint
CREATE TABLE `likes` (
	`workType` text NOT NULL,
	`workId` integer NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	`commentId` integer DEFAULT 0 NOT NULL,
	PRIMARY KEY(`workType`, `workId`, `commentId`, `userCode`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `postTopics` (
	`topicId` integer NOT NULL,
	`postId` integer NOT NULL,
	PRIMARY KEY(`topicId`, `postId`),
	FOREIGN KEY (`topicId`) REFERENCES `topics`(`id`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`postId`) REFERENCES `posts`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `posts` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`content` text NOT NULL,
	`mentions` text NOT NULL,
	`hashtagStr` text DEFAULT '' NOT NULL,
	`images` text NOT NULL,
	`isVideo` integer DEFAULT false NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`stream` text DEFAULT '' NOT NULL,
	`duration` real DEFAULT 0 NOT NULL,
	`state` text NOT NULL,
	`publishedAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `posts_time` ON `posts` (`publishedAt`);--> statement-breakpoint
CREATE INDEX `posts_author` ON `posts` (`userCode`,`publishedAt`);--> statement-breakpoint
CREATE TABLE `reports` (
	`workType` text NOT NULL,
	`workId` integer NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	`commentId` integer DEFAULT 0 NOT NULL,
	`reason` text NOT NULL,
	PRIMARY KEY(`workType`, `workId`, `commentId`, `userCode`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE TABLE `shares` (
	`id` integer PRIMARY KEY NOT NULL,
	`workType` text NOT NULL,
	`workId` integer NOT NULL,
	`userCode` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `shares_work` ON `shares` (`workType`,`workId`);--> statement-breakpoint
CREATE TABLE `topics` (
	`id` integer PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`viewCount` integer DEFAULT 0 NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `topics_name_unique` ON `topics` (`name`);