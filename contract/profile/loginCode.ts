/** What a desktop sign-in code starts with and must declare. */
export const LOGIN_CODE = { prefix: 'tolvar-login://', app: 'tolvar-exam', version: '1.0' }
