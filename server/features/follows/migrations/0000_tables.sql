CREATE TABLE `follows` (
	`id` integer PRIMARY KEY NOT NULL,
	`follower` text NOT NULL,
	`followee` text NOT NULL,
	`createdAt` integer NOT NULL,
	`isRead` integer DEFAULT false NOT NULL,
	FOREIGN KEY (`follower`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`followee`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `follows_pair` ON `follows` (`follower`,`followee`);--> statement-breakpoint
CREATE INDEX `follows_fans` ON `follows` (`followee`,`isRead`);