DROP TABLE `answeredRequests`;
--> statement-breakpoint
CREATE TABLE `answeredRequests` (
	`id` text PRIMARY KEY NOT NULL,
	`answer` blob NOT NULL,
	`createdAt` integer NOT NULL
);
--> statement-breakpoint
CREATE INDEX `answeredRequests_time` ON `answeredRequests` (`createdAt`);
