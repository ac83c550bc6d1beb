CREATE TABLE `dailyUses` (
	`userCode` text NOT NULL,
	`endpoint` text NOT NULL,
	`day` integer NOT NULL,
	`uses` integer NOT NULL,
	PRIMARY KEY(`userCode`, `endpoint`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
