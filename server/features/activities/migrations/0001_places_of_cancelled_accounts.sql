UPDATE `activityRegistrations` SET `status` = 'Cancelled'
WHERE `status` = 'Registered' AND `userCode` IN (SELECT `userCode` FROM `accounts` WHERE `cancelled`);
