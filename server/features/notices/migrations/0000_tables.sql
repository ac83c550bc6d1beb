CREATE TABLE `systemMessages` (
	`id` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`messageType` integer NOT NULL,
	`bigMessageType` integer NOT NULL,
	`creatTime` text NOT NULL,
	`isRead` integer DEFAULT 0 NOT NULL,
	`details` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `systemMessages_user` ON `systemMessages` (`userCode`,`creatTime`);--> statement-breakpoint
CREATE TABLE `unreadCounts` (
	`userCode` text PRIMARY KEY NOT NULL,
	`sumCount` integer DEFAULT 0 NOT NULL,
	`likeMsgCount` integer DEFAULT 0 NOT NULL,
	`userMsgCount` integer DEFAULT 0 NOT NULL,
	`commentMsgCount` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
