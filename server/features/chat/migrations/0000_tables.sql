CREATE TABLE `chatMessages` (
	`messageId` text PRIMARY KEY NOT NULL,
	`fromUserCode` text NOT NULL,
	`toUserCode` text NOT NULL,
	`tempMessageId` text NOT NULL,
	`sentAt` integer NOT NULL,
	`isRead` integer DEFAULT false NOT NULL,
	`payload` text NOT NULL,
	FOREIGN KEY (`fromUserCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`toUserCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `chatMessages_sender` ON `chatMessages` (`fromUserCode`,`tempMessageId`);--> statement-breakpoint
CREATE INDEX `chatMessages_unread` ON `chatMessages` (`toUserCode`,`isRead`,`sentAt`);--> statement-breakpoint
CREATE INDEX `chatMessages_conversation` ON `chatMessages` (`fromUserCode`,`toUserCode`,`sentAt`);