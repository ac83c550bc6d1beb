CREATE TABLE `answeredRequests` (
	`userCode` text NOT NULL,
	`requestKey` text NOT NULL,
	`answer` text NOT NULL,
	`createdAt` integer NOT NULL,
	PRIMARY KEY(`userCode`, `requestKey`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `answeredRequests_time` ON `answeredRequests` (`createdAt`);