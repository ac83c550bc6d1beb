CREATE TABLE `orders` (
	`id` text PRIMARY KEY NOT NULL,
	`payer` text NOT NULL,
	`product` text NOT NULL,
	`subject` text NOT NULL,
	`cents` integer NOT NULL,
	`state` text NOT NULL,
	`createdAt` integer NOT NULL,
	FOREIGN KEY (`payer`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE INDEX `orders_payer` ON `orders` (`payer`);--> statement-breakpoint
CREATE INDEX `orders_state` ON `orders` (`state`,`createdAt`);