CREATE TABLE `convertedVideos` (
	`uploadId` text NOT NULL,
	`format` text NOT NULL,
	`seconds` real,
	PRIMARY KEY(`uploadId`, `format`),
	FOREIGN KEY (`uploadId`) REFERENCES `uploads`(`id`) ON UPDATE no action ON DELETE cascade
);
