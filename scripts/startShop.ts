// What `npm start` runs once the packages are installed: the sandbox cloud with a demo shop, and the till. Both keep their data
// in .data/ of this checkout; delete the folder to start afresh.

import type { ChildProcess } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { root } from './packages.mjs';
import { ensurePages } from './pages.ts';
import { hangUp, startProgram, TILL_FLAGS } from './programs.ts';
import { say } from './setUp.mjs';
import { ensureSystemPrograms } from './systemPrograms.ts';

const DATA = join(root, '.data');

// Always the same port, because the cloud's address is part of an account's name: with another one, the till would open an empty
// shop, and unsent bills would stay behind in the old one.
const API_PORT = 5164;
export const CONTROL_PORT = API_PORT + 1;

const RESTART_CODE = 75; // the till asks to be started again, after an update or a restored backup
const SECOND_PRESS_MS = 1_000; // npm and the terminal both pass on one Ctrl+C

/** Runs until the till's window is closed; returns the exit code. */
export async function startShop(): Promise<number> {
  const { env } = process;
  if (process.platform === 'linux' && !env.DISPLAY && !env.WAYLAND_DISPLAY && !env.ZELMAR_HEADLESS) {
    console.error(
      'The till opens a window, and there is no display here. Start it from a desktop, or on a computer without one\n' +
        'under a virtual display:\n\n  xvfb-run npm start\n',
    );
    return 1;
  }
  if (!(await ensureSystemPrograms('start')) || !(await ensurePages())) return 1;

  mkdirSync(DATA, { recursive: true });
  const pair = basicPair();
  const sandbox = await startSandbox(pair);
  if (sandbox === 'port taken') {
    console.error(
      `Another program uses port ${API_PORT} or ${CONTROL_PORT}, where the demo shop's cloud listens. End it, then type the same again.`,
    );
    return 1;
  }
  say('In a second terminal, npm run offline cuts the till off from the internet, and npm run online brings it back.');
  try {
    return await runTill(tillSettings(env, pair));
  } finally {
    if (sandbox !== 'runs already') await hangUp(sandbox);
  }
}

/** A developer's own settings come before those of the demo shop. */
export const tillSettings = (own: NodeJS.ProcessEnv, pair: NodeJS.ProcessEnv): NodeJS.ProcessEnv => ({
  ...pair,
  ZELMAR_API_ORIGIN: `http://localhost:${API_PORT}`,
  ZELMAR_STORE_BASE_URL: `http://localhost:${API_PORT}/store`, // without it, links to the online store are refused
  ZELMAR_OWNER_PUSH_OK: '1', // without it no bill is uploaded
  ZELMAR_OWNER_BASIC_TEXT_OK: '1', // without it a Linux computer without a key ring refuses to start
  ZELMAR_USER_DATA_DIR: join(DATA, 'till'),
  ...own,
  ...(own.ZELMAR_API_ORIGIN ? {} : pair), // the demo shop accepts no other pair
  ZELMAR_RESTART_CODE: String(RESTART_CODE),
});

async function runTill(env: NodeJS.ProcessEnv): Promise<number> {
  for (;;) {
    const till = startProgram('src/shell/main.ts', [], { env, flags: TILL_FLAGS });
    let asked = 0;
    const end = () => {
      const now = performance.now();
      if (asked === 0) {
        say('Closing …');
        asked = now;
        if (till.connected) till.disconnect();
      } else if (now - asked > SECOND_PRESS_MS) {
        till.kill('SIGKILL');
      }
    };
    const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;
    for (const signal of signals) process.on(signal, end);
    const [code] = await once(till, 'exit');
    for (const signal of signals) process.off(signal, end);
    if (code === null && asked === 0)
      console.error(`The till ended unexpectedly. Its log is in ${env.ZELMAR_USER_DATA_DIR}/logs.`);
    if (code !== RESTART_CODE) return code ?? 1;
  }
}

/** Nobody waits for the sandbox, because the till also opens and sells without its cloud. */
async function startSandbox(pair: NodeJS.ProcessEnv): Promise<ChildProcess | 'runs already' | 'port taken'> {
  const free = await Promise.all([API_PORT, CONTROL_PORT].map(isFree));
  if (free.includes(false)) return (await sandboxAnswers()) ? 'runs already' : 'port taken';
  const args = ['--port', String(API_PORT), '--seed', '1', '--save', join(DATA, 'cloud.json')];
  return startProgram('sandbox/main.ts', args, { env: { ...process.env, ...pair } });
}

async function sandboxAnswers(): Promise<boolean> {
  const headers = { 'content-type': 'application/json' };
  return fetch(`http://localhost:${CONTROL_PORT}/state`, { headers }).then(
    (answer) => answer.ok,
    () => false,
  );
}

function isFree(port: number): Promise<boolean> {
  return new Promise((settle) => {
    const server = createServer();
    server.once('error', () => settle(false));
    server.listen(port, '127.0.0.1', () => server.close(() => settle(true)));
  });
}

/** The access pair is kept, so that a sandbox that is still running accepts the till of the next start. */
function basicPair(): NodeJS.ProcessEnv {
  const file = join(DATA, 'basic-pair.json');
  if (!existsSync(file)) {
    const pair = {
      ZELMAR_API_BASIC_USER: `till-${randomBytes(4).toString('hex')}`,
      ZELMAR_API_BASIC_PASS: randomBytes(16).toString('hex'),
    };
    writeFileSync(file, JSON.stringify(pair), { mode: 0o600 });
  }
  return JSON.parse(readFileSync(file, 'utf8'));
}
