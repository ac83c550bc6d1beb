CREATE TABLE `robotMatches` (
	`userCode` text PRIMARY KEY NOT NULL,
	`plate` text NOT NULL,
	`robot` text NOT NULL,
	`questionIds` text NOT NULL,
	`hasLeft` integer DEFAULT false NOT NULL,
	`result` text,
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
