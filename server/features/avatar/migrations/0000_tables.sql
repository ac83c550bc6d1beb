CREATE TABLE `avatarFrames` (
	`userCode` text PRIMARY KEY NOT NULL,
	`imageUrl` text NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
