CREATE TABLE `books` (
	`id` text PRIMARY KEY NOT NULL,
	`title` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`publisher` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`typeId` integer NOT NULL,
	`totalPages` integer NOT NULL,
	`format` text NOT NULL,
	`owner` text,
	`source` text,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`owner`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `books_owner` ON `books` (`owner`,`typeId`);--> statement-breakpoint
CREATE TABLE `rendered_pages` (
	`bookId` text NOT NULL,
	`page` integer NOT NULL,
	`address` text NOT NULL,
	PRIMARY KEY(`bookId`, `page`),
	FOREIGN KEY (`bookId`) REFERENCES `books`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `shelf_entries` (
	`userCode` text NOT NULL,
	`bookId` text NOT NULL,
	`addedAt` integer NOT NULL,
	PRIMARY KEY(`userCode`, `bookId`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`bookId`) REFERENCES `books`(`id`) ON UPDATE no action ON DELETE cascade
);
