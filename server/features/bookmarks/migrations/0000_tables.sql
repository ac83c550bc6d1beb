CREATE TABLE `bookmarks` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`userCode` text NOT NULL,
	`bookId` text NOT NULL,
	`pageNumber` integer NOT NULL,
	`title` text NOT NULL,
	`textSelection` text NOT NULL,
	`position` text NOT NULL,
	`note` text NOT NULL,
	`requestKey` text,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `bookmarks_book` ON `bookmarks` (`userCode`,`bookId`);--> statement-breakpoint
CREATE UNIQUE INDEX `bookmarks_request` ON `bookmarks` (`userCode`,`requestKey`);--> statement-breakpoint
CREATE TABLE `readingProgress` (
	`userCode` text NOT NULL,
	`bookId` text NOT NULL,
	`currentPage` integer NOT NULL,
	`isCompleted` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`userCode`, `bookId`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
