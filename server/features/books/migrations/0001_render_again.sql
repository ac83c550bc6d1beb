DELETE FROM `rendered_pages` WHERE `bookId` IN (SELECT `id` FROM `books` WHERE `format` = '.pdf');
