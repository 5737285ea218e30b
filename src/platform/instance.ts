// One running copy a data folder. A lock file would outlive a killed process and need guessing whether its owner still
// runs; a name in the system's memory goes with its process, so whoever can listen on it is alone. The same connection
// carries the one question that a second copy has: "is somebody there?"
//
// Takes: the program's name and its data folder.

import { createHash } from 'node:crypto';
import { rmSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import type { Instance } from './types.ts';

const SHOWN = 'shown'; // the first copy came to the front
const CLOSING = 'closing'; // it ends soon, and the connection with it
const ANSWER_MS = 10_000; // a copy that is busy starting answers well before; a hung one never does
const RETRY_MS = 50;
const MAX_REFUSALS = 20; // the moment between a copy's last answer and its end is far shorter

/** null: another copy runs and was told. One that is closing is waited for. */
export async function takeInstance(name: string, dataDir: string): Promise<Instance | null> {
  const address = addressOf(name, dataDir);
  for (let refusals = 0; refusals < MAX_REFUSALS; ) {
    const server = await listen(address);
    if (server) return holdInstance(server);
    const first = await askFirst(address);
    if (first === 'shown') return null;
    if (first === 'silent') break;
    if (first === 'refused') {
      refusals += 1;
      if (address.startsWith('/')) rmSync(address, { force: true }); // a file outlives its process
      await new Promise((done) => setTimeout(done, RETRY_MS));
    }
  }
  throw new Error(`Another copy of ${name} is running but does not answer.`);
}

function holdInstance(server: Server): Instance {
  const listeners = new Set<() => void>();
  const waiting = new Set<Socket>(); // copies that start when this one has ended
  let closing = false;

  server.on('connection', (socket) => {
    socket.on('error', () => undefined); // a second copy may be gone before it reads the answer
    if (closing) {
      waiting.add(socket);
      socket.on('close', () => waiting.delete(socket)).resume();
      socket.write(CLOSING);
      return;
    }
    socket.end(SHOWN);
    for (const fn of [...listeners]) fn();
  });

  return Object.freeze<Instance>({
    onSecond: (fn) => {
      listeners.add(fn);
      return () => {
        listeners.delete(fn);
      };
    },
    closing: () => {
      closing = true;
    },
    release: () => {
      closing = true;
      server.close();
      for (const socket of waiting) socket.destroy();
    },
  });
}

function listen(address: string): Promise<Server | null> {
  return new Promise((settle, fail) => {
    const server = createServer();
    server.once('error', (error: NodeJS.ErrnoException) => (error.code === 'EADDRINUSE' ? settle(null) : fail(error)));
    server.listen(address, () => {
      server.unref(); // the lock alone keeps no program running
      settle(server);
    });
  });
}

/** 'ended': it was closing, or was killed, and is gone now. */
function askFirst(address: string): Promise<'shown' | 'ended' | 'silent' | 'refused'> {
  return new Promise((settle) => {
    let answer = '';
    const socket = connect(address);
    const patience = setTimeout(() => {
      settle('silent');
      socket.destroy();
    }, ANSWER_MS);
    socket.setEncoding('utf8').on('data', (text: string) => {
      clearTimeout(patience);
      answer += text;
    });
    socket.on('error', () => settle('refused'));
    socket.on('close', () => {
      clearTimeout(patience);
      settle(answer === SHOWN ? 'shown' : 'ended');
    });
  });
}

function addressOf(name: string, dataDir: string): string {
  const folder = createHash('sha256').update(resolve(dataDir)).digest('hex').slice(0, 24);
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}-${folder}`;
  if (process.platform === 'linux') return `\0${name}-${folder}`;
  return join(tmpdir(), `${name}-${folder}.sock`);
}
