ALTER TABLE `seededCourseDays` DROP COLUMN `likes`;--> statement-breakpoint
ALTER TABLE `seededCourseDays` DROP COLUMN `comments`;--> statement-breakpoint
ALTER TABLE `seededCourseDays` DROP COLUMN `shares`;