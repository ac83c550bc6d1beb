// Plain JavaScript, since a thread doesn't inherit the TypeScript loader.
import { scryptSync } from 'node:crypto'
import { parentPort } from 'node:worker_threads'

parentPort.on('message', ({ password, salt, length }) => parentPort.postMessage(scryptSync(password, salt, length)))
