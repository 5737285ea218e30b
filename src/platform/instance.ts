// Allows one running copy per data folder. A name in the system's memory would be enough for a single user, but any other user of
// the computer could take that name first, or call it. So a lock on a file decides, in a folder that only this user can open; the
// system releases it when the process ends, for whatever reason. The file "door" beside it holds the address at which the running
// copy can be asked to come to the front, and the secret word that it accepts: the address is new at every start and visible to
// all users.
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
  /** A secret: only a process that can read this user's files knows it. */
  readonly word: string;
}

const SHOWN = 'shown'; // answer: the first copy came to the front
const CLOSING = 'closing'; // answer: the first copy is about to end, which closes the connection
const ANSWER_MS = 10_000; // a copy that is busy starting answers well before; a hung one never does
const WORD_MS = 2_000; // a second copy sends the word at once
const RETRY_MS = 50;
const MAX_REFUSALS = 20; // a copy that starts or ends holds the lock without a door file for far less than this many tries
const BUSY = 5; // SQLITE_BUSY

/**
 * Windows lets only the program that the user has just opened come to the front. That is this second copy, and it passes the
 * right on.
 */
const giveWay = async () => (await openNativeCalls(() => {}))?.letOthersInFront();

/**
 * Returns null when another copy runs; that one was asked to come to the front. If the other copy is closing, this waits until it
 * has ended.
 */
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

/**
 * Node.js has no file locks, but its SQLite module locks files on every system. Returns null when another process holds the lock.
 */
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
  server.unref(); // an open server alone must not keep the program running
  // If this file can't be written, a second start can't call this copy to the front; the program opens all the same.
  await onceFree(() => writeFile(doorFile, `${door.address}\n${door.word}`, { mode: 0o600 })).catch(() => undefined);
  return { server, word };
}

function holdInstance({ server, word }: { server: Server; word: string }, unlock: () => void): Instance {
  const listeners = new Set<() => void>();
  const waiting = new Set<Socket>(); // connections of copies that will start once this one has ended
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

/** 'ended': the first copy was closing or was killed, and no longer runs. */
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
