CREATE TABLE `blocks` (
	`userCode` text NOT NULL,
	`blocked` text NOT NULL,
	PRIMARY KEY(`userCode`, `blocked`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`blocked`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
