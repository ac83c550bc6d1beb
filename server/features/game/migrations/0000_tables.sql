CREATE TABLE `gameBattles` (
	`ID` integer PRIMARY KEY NOT NULL,
	`userCode` text NOT NULL,
	`plate` text NOT NULL,
	`isWin` text NOT NULL,
	`score` integer NOT NULL,
	`doQuestionTimeLong` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `gameBattles_player` ON `gameBattles` (`userCode`,`plate`);--> statement-breakpoint
CREATE TABLE `gameLevels` (
	`userCode` text NOT NULL,
	`plate` text NOT NULL,
	`myLevel` text NOT NULL,
	`myScore` integer NOT NULL,
	`maxScore` integer NOT NULL,
	`winNub` integer NOT NULL,
	`loseNub` integer NOT NULL,
	PRIMARY KEY(`userCode`, `plate`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `gameLevels_ranking` ON `gameLevels` (`plate`,`myScore`);