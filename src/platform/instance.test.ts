import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir, mkdtemp, readFile, rm, stat } from 'node:fs/promises';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { takeInstance } from './instance.ts';

// A copy of the program: says what it is, and does what it is told by a line on its standard input.
const COPY = `
  import { takeInstance } from ${JSON.stringify(new URL('./instance.ts', import.meta.url).href)};
  const instance = await takeInstance('shop', process.argv[1]);
  console.log(instance ? 'first' : 'second');
  if (!instance) process.exit();
  instance.onSecond(() => console.log('asked to show'));
  process.stdin.on('data', (line) => instance[String(line).trim()]());
`;

let folder: string;
let copies: ChildProcess[];
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'instance-'));
  copies = [];
});
afterEach(async () => {
  for (const copy of copies) copy.kill('SIGKILL');
  await rm(folder, { recursive: true, force: true });
});

function start(dataDir: string) {
  const copy = spawn(process.execPath, ['--input-type=module', '--eval', COPY, dataDir], { stdio: ['pipe', 'pipe', 'inherit'] });
  copies.push(copy);
  const lines: string[] = [];
  copy.stdout.setEncoding('utf8').on('data', (text: string) => lines.push(...text.trim().split('\n')));
  return {
    copy,
    lines,
    says: async (line: string) => {
      while (!lines.includes(line)) await once(copy.stdout, 'data');
    },
  };
}

test('a second copy shows the first and ends; another data folder has its own', async () => {
  const first = start(folder);
  await first.says('first');
  const second = start(folder);
  await Promise.all([second.says('second'), first.says('asked to show'), once(second.copy, 'exit')]);
  await start(join(folder, 'other')).says('first');
});

test('a second copy lets the first one come to the front before it asks for it', async () => {
  const order: string[] = [];
  const first = await takeInstance('shop', folder);
  first?.onSecond(() => order.push('asked'));
  expect(await takeInstance('shop', folder, async () => void order.push('allowed'))).toBe(null);
  expect(order).toEqual(['allowed', 'asked']);
  first?.release();
});

test('a copy that can tell nobody where to ask for it opens all the same', async () => {
  await mkdir(join(folder, 'instance', 'door'), { recursive: true });
  await start(folder).says('first');
});

test('a killed copy leaves no lock, and one that is closing is waited for', async () => {
  const killed = start(folder);
  await killed.says('first');
  killed.copy.kill('SIGKILL');
  await once(killed.copy, 'exit');

  const closing = start(folder);
  await closing.says('first');
  closing.copy.stdin?.write('closing\n');
  const next = start(folder);
  await new Promise((done) => setTimeout(done, 300)); // time to take a name that is not free
  expect(next.lines).toEqual([]);
  closing.copy.stdin?.write('release\n');
  await next.says('first');
  expect(closing.lines).toEqual(['first']);
});

/** The names that every user of the computer sees. */
const openNames = async (): Promise<string[]> => (await readFile('/proc/net/unix', 'utf8')).match(/(?<=@)shop-\S+/g) ?? [];

// Elsewhere no file lists such names, and a folder has no mode.
test.runIf(process.platform === 'linux')(
  'another user can neither keep a copy from opening nor call it to the front',
  async () => {
    const before = await openNames();
    const first = start(folder);
    await first.says('first');
    const names = (await openNames()).filter((name) => !before.includes(name));
    expect(names.length).toBe(1);
    const mute = connect(`\0${names[0]}`);
    const guessing = connect(`\0${names[0]}`, () => guessing.write('show'));
    await once(guessing.resume(), 'close');
    expect(first.lines).toEqual(['first']);

    first.copy.kill('SIGKILL');
    await once(first.copy, 'exit');
    mute.destroy();
    const taken = createServer((socket) => socket.end()).listen(`\0${names[0]}`);
    await once(taken, 'listening');
    await start(folder).says('first');
    taken.close();
    expect((await stat(join(folder, 'instance'))).mode & 0o077).toBe(0);
  },
);
