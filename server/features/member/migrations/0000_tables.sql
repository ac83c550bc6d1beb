CREATE TABLE `memberOrders` (
	`id` text PRIMARY KEY NOT NULL,
	`payer` text NOT NULL,
	FOREIGN KEY (`payer`) REFERENCES `accounts`(`userCode`) ON UPDATE no action ON DELETE no action
);
