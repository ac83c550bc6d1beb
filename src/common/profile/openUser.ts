/*
 * Opens the details page of the user with the given code.
 */
import { openPage } from '@/shell/pageStack'

export const openUser = (userCode: string | number) => openPage('pages/userDetails/userDetails', { userCode })
