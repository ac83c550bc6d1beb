import { apiBase } from '@/shell/device'

const FILE_BASE: string = import.meta.env.VITE_ACTIVITY_FILE_BASE ?? apiBase

/** The address of a path on the activity file host; empty without a path. */
export const formatImageUrl = (path: string | undefined) => (path ? `${FILE_BASE}${path}` : '')
