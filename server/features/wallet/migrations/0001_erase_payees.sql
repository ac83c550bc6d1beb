UPDATE `walletEntries` SET `payee` = NULL
WHERE `status` != 'pending' AND `owner` IN (SELECT `userCode` FROM `accounts` WHERE `cancelled`);
