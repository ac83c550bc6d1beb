import dayjs from 'dayjs'

/** As the app reads it: "YYYY-MM-DD HH:mm:ss". */
export const localTime = (time = Date.now()) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
