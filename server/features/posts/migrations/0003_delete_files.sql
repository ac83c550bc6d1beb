INSERT INTO `jobs` (`kind`, `subject`, `dueAt`)
SELECT 'deletedPostFiles', `id`, 1000 * unixepoch() + 100 * row_number() OVER ()
FROM `posts` WHERE `state` = 'deleted' AND `images` LIKE '%/uploads/%';
