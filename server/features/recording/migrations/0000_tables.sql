CREATE TABLE `upload_chunks` (
	`key` text NOT NULL,
	`position` integer NOT NULL,
	`total` integer NOT NULL,
	`address` text NOT NULL,
	`size` integer NOT NULL,
	PRIMARY KEY(`key`, `position`),
	FOREIGN KEY (`key`) REFERENCES `upload_keys`(`key`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `upload_keys` (
	`key` text PRIMARY KEY NOT NULL,
	`owner` text NOT NULL,
	`kind` text NOT NULL,
	`isClosed` integer DEFAULT false NOT NULL,
	`merged` text,
	FOREIGN KEY (`owner`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
