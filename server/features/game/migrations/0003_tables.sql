PRAGMA foreign_keys=OFF;--> statement-breakpoint
CREATE TABLE `__new_robotMatches` (
	`userCode` text NOT NULL,
	`robotCode` text NOT NULL,
	`plate` text NOT NULL,
	`robot` text NOT NULL,
	`questionIds` text NOT NULL,
	`startedAt` integer DEFAULT 0 NOT NULL,
	`closedAt` integer,
	`hasLeft` integer DEFAULT false NOT NULL,
	`result` text,
	PRIMARY KEY(`userCode`, `robotCode`),
	FOREIGN KEY (`userCode`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
INSERT INTO `__new_robotMatches`("userCode", "robotCode", "plate", "robot", "questionIds", "startedAt", "closedAt", "hasLeft", "result") SELECT "userCode", json_extract("robot", '$.userCode'), "plate", "robot", "questionIds", "startedAt", CASE WHEN "hasLeft" THEN "startedAt" END, "hasLeft", "result" FROM `robotMatches`;--> statement-breakpoint
DROP TABLE `robotMatches`;--> statement-breakpoint
ALTER TABLE `__new_robotMatches` RENAME TO `robotMatches`;--> statement-breakpoint
PRAGMA foreign_keys=ON;