INSERT INTO `jobs` (`kind`, `subject`, `dueAt`)
SELECT 'cancelledAccountFiles', `userCode`, 1000 * unixepoch() + 100 * row_number() OVER ()
FROM `accounts` WHERE `cancelled`;
