PRAGMA foreign_keys=OFF;--> statement-breakpoint
CREATE TABLE `__new_chatMessages` (
	`position` integer PRIMARY KEY NOT NULL,
	`messageId` text NOT NULL,
	`fromUserCode` text NOT NULL,
	`toUserCode` text NOT NULL,
	`tempMessageId` text NOT NULL,
	`sentAt` integer NOT NULL,
	`isRead` integer DEFAULT false NOT NULL,
	`isWithheld` integer DEFAULT false NOT NULL,
	`payload` text NOT NULL,
	FOREIGN KEY (`fromUserCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`toUserCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
INSERT INTO `__new_chatMessages`("messageId", "fromUserCode", "toUserCode", "tempMessageId", "sentAt", "isRead", "payload") SELECT "messageId", "fromUserCode", "toUserCode", "tempMessageId", "sentAt", "isRead", "payload" FROM `chatMessages` ORDER BY "sentAt";--> statement-breakpoint
DROP TABLE `chatMessages`;--> statement-breakpoint
ALTER TABLE `__new_chatMessages` RENAME TO `chatMessages`;--> statement-breakpoint
PRAGMA foreign_keys=ON;--> statement-breakpoint
CREATE UNIQUE INDEX `chatMessages_messageId_unique` ON `chatMessages` (`messageId`);--> statement-breakpoint
CREATE UNIQUE INDEX `chatMessages_sender` ON `chatMessages` (`fromUserCode`,`tempMessageId`);--> statement-breakpoint
CREATE INDEX `chatMessages_sent` ON `chatMessages` (`fromUserCode`,`position`);--> statement-breakpoint
CREATE INDEX `chatMessages_received` ON `chatMessages` (`toUserCode`,`position`);--> statement-breakpoint
CREATE INDEX `chatMessages_unread` ON `chatMessages` (`toUserCode`,`isRead`,`sentAt`);--> statement-breakpoint
CREATE INDEX `chatMessages_conversation` ON `chatMessages` (`fromUserCode`,`toUserCode`,`sentAt`);