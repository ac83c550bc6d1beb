ALTER TABLE `courses` ADD `tags` text DEFAULT '' NOT NULL;--> statement-breakpoint
ALTER TABLE `courses` ADD `source` text DEFAULT '' NOT NULL;--> statement-breakpoint
ALTER TABLE `courses` ADD `stage` text DEFAULT 'ready' NOT NULL;--> statement-breakpoint
ALTER TABLE `lessons` ADD `upload` text;