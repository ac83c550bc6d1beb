ALTER TABLE `roomExaminees` ADD `num` integer DEFAULT 0 NOT NULL;--> statement-breakpoint
UPDATE `roomExaminees` SET `num` = `numbered`.`num` FROM (
  SELECT `id`, row_number() OVER (PARTITION BY `roomId` ORDER BY `id`) AS `num` FROM `roomExaminees`
) AS `numbered` WHERE `numbered`.`id` = `roomExaminees`.`id`;
