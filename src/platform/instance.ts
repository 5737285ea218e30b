// One running copy a data folder. A name in the system's memory would do for one user alone; but every user of the computer can
// take such a name first, or call on it. So a lock on a file decides, in a folder that only this user can open. The system
// lets go of it when its process ends, however that ends. Beside it stands where the running copy can be asked to come to
// the front, and the word that it listens to: the address is new with every start, and all may see it.
//
// Takes: the program's name and its data folder.

import { randomBytes } from 'node:crypto';
import { chmodSync, mkdirSync, readFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { onceFree } from '../files/heldFile.ts';
import { openNativeCalls } from './native/windows.ts';
import type { Instance } from './types.ts';

interface Door {
  readonly address: string;
  /** Whoever says it has read this user's own file. */
  readonly word: string;
}

const SHOWN = 'shown'; // the first copy came to the front
const CLOSING = 'closing'; // it ends soon, and the connection with it
const ANSWER_MS = 10_000; // a copy that is busy starting answers well before; a hung one never does
const WORD_MS = 2_000; // a second copy says it at once
const RETRY_MS = 50;
const MAX_REFUSALS = 20; // the moments between lock and door, at a copy's start and end, are far shorter
const BUSY = 5; // SQLITE_BUSY

/** Windows lets only the program come to the front that the user has just opened, and that is this one. */
const giveWay = async () => (await openNativeCalls(() => {}))?.letOthersInFront();

/** null: another copy runs and was told. One that is closing is waited for. */
export async function takeInstance(name: string, dataDir: string, beforeAsking = giveWay): Promise<Instance | null> {
  const folder = join(dataDir, 'instance');
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  chmodSync(folder, 0o700);
  const doorFile = join(folder, 'door');
  for (let refusals = 0; refusals < MAX_REFUSALS; ) {
    const unlock = lock(join(folder, 'lock'));
    if (unlock) return holdInstance(await openDoor(name, doorFile), unlock);
    await beforeAsking();
    const first = await askFirst(doorFile);
    if (first === 'shown') return null;
    if (first === 'silent') break;
    if (first === 'refused') {
      refusals += 1;
      await new Promise((done) => setTimeout(done, RETRY_MS));
    }
  }
  throw new Error(`Another copy of ${name} is running but does not answer.`);
}

/** Node.js itself locks no file; its database does, on every system. null: somebody else has it. */
function lock(file: string): (() => void) | null {
  const holder = new DatabaseSync(file);
  try {
    holder.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE');
    return () => holder.close();
  } catch (error) {
    holder.close();
    if (error instanceof Error && 'errcode' in error && error.errcode === BUSY) return null;
    throw error;
  }
}

async function openDoor(name: string, doorFile: string): Promise<{ server: Server; word: string }> {
  const [place, word] = [randomBytes(16).toString('hex'), randomBytes(32).toString('hex')];
  const door: Door = { address: addressOf(`${name}-${place}`), word };
  const server = createServer();
  await new Promise<void>((settle, fail) => {
    server.once('error', fail).listen(door.address, settle);
  });
  server.unref(); // it alone keeps no program running
  // Without it a second start can't call this copy to the front; it opens all the same.
  await onceFree(() => writeFile(doorFile, `${door.address}\n${door.word}`, { mode: 0o600 })).catch(() => undefined);
  return { server, word };
}

function holdInstance({ server, word }: { server: Server; word: string }, unlock: () => void): Instance {
  const listeners = new Set<() => void>();
  const waiting = new Set<Socket>(); // copies that start when this one has ended
  let closing = false;

  function answer(socket: Socket): void {
    if (!closing) {
      socket.end(SHOWN);
      for (const fn of [...listeners]) fn();
      return;
    }
    waiting.add(socket);
    socket.on('close', () => waiting.delete(socket));
    socket.write(CLOSING);
  }

  server.on('connection', (socket) => {
    socket.on('error', () => undefined); // a second copy may be gone before it reads the answer
    socket.setTimeout(WORD_MS, () => socket.destroy());
    socket.setEncoding('utf8').once('data', (said: string) => {
      if (said !== word) return socket.destroy();
      socket.setTimeout(0);
      answer(socket);
    });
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
      unlock();
      for (const socket of waiting) socket.destroy();
    },
  });
}

function doorIn(file: string): Door | null {
  try {
    const [address, word] = readFileSync(file, 'utf8').split('\n');
    return address && word ? { address, word } : null;
  } catch {
    return null; // not written yet
  }
}

/** 'ended': it was closing, or was killed, and is gone now. */
function askFirst(doorFile: string): Promise<'shown' | 'ended' | 'silent' | 'refused'> {
  const door = doorIn(doorFile);
  if (!door) return Promise.resolve('refused');
  return new Promise((settle) => {
    let answer = '';
    const socket = connect(door.address, () => socket.write(door.word));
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

function addressOf(name: string): string {
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  return process.platform === 'linux' ? `\0${name}` : join(tmpdir(), `${name}.sock`);
}
