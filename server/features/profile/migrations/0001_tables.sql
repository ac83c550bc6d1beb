CREATE TABLE `profiles` (
	`userCode` text PRIMARY KEY NOT NULL,
	`sex` text DEFAULT '' NOT NULL,
	`birthday` text DEFAULT '' NOT NULL,
	`adress` text DEFAULT '' NOT NULL,
	`school` text DEFAULT '' NOT NULL,
	`major` text DEFAULT '' NOT NULL,
	`introduce` text DEFAULT '' NOT NULL,
	`wallpaper` text DEFAULT '' NOT NULL,
	`ipRegion` text DEFAULT '' NOT NULL,
	`status` text DEFAULT '1' NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
