PRAGMA foreign_keys=OFF;--> statement-breakpoint
CREATE TABLE `__new_bookmarks` (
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
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`bookId`) REFERENCES `books`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
INSERT INTO `__new_bookmarks`("id", "userCode", "bookId", "pageNumber", "title", "textSelection", "position", "note", "requestKey", "createdAt") SELECT "id", "userCode", "bookId", "pageNumber", "title", "textSelection", "position", "note", "requestKey", "createdAt" FROM `bookmarks`;--> statement-breakpoint
DROP TABLE `bookmarks`;--> statement-breakpoint
ALTER TABLE `__new_bookmarks` RENAME TO `bookmarks`;--> statement-breakpoint
PRAGMA foreign_keys=ON;--> statement-breakpoint
CREATE INDEX `bookmarks_book` ON `bookmarks` (`userCode`,`bookId`);--> statement-breakpoint
CREATE UNIQUE INDEX `bookmarks_request` ON `bookmarks` (`userCode`,`requestKey`);--> statement-breakpoint
CREATE TABLE `__new_readingProgress` (
	`userCode` text NOT NULL,
	`bookId` text NOT NULL,
	`currentPage` integer NOT NULL,
	`isCompleted` integer DEFAULT false NOT NULL,
	PRIMARY KEY(`userCode`, `bookId`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`bookId`) REFERENCES `books`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
INSERT INTO `__new_readingProgress`("userCode", "bookId", "currentPage", "isCompleted") SELECT "userCode", "bookId", "currentPage", "isCompleted" FROM `readingProgress`;--> statement-breakpoint
DROP TABLE `readingProgress`;--> statement-breakpoint
ALTER TABLE `__new_readingProgress` RENAME TO `readingProgress`;