UPDATE `accounts` SET `nickname` = '用户' || `userCode` WHERE `nickname` = '';
