ALTER TABLE `examEntries` ADD `hasBegun` integer DEFAULT false NOT NULL;--> statement-breakpoint
-- Whether the older ones began in time is not known.
UPDATE `examEntries` SET `hasBegun` = true;
