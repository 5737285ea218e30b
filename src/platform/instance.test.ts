import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir, mkdtemp, readFile, rm, stat } from 'node:fs/promises';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { takeInstance } from './instance.ts';

// A second process of the program: prints whether it is the first copy, and calls the method named by each line on its standard
// input.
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

test('a second copy of the program shows the first one and ends, unless it has another data folder', async () => {
  const first = start(folder);
  await first.says('first');
  const second = start(folder);
  await Promise.all([second.says('second'), first.says('asked to show'), once(second.copy, 'exit')]);
  await start(join(folder, 'other')).says('first');
});

test('a second copy allows the first one to come to the front before it asks it to', async () => {
  const order: string[] = [];
  const first = await takeInstance('shop', folder);
  first?.onSecond(() => order.push('asked'));
  expect(await takeInstance('shop', folder, async () => void order.push('allowed'))).toBe(null);
  expect(order).toEqual(['allowed', 'asked']);
  first?.release();
});

test('a copy opens even when it cannot save the address at which later copies reach it', async () => {
  await mkdir(join(folder, 'instance', 'door'), { recursive: true });
  await start(folder).says('first');
});

test('a killed copy leaves no lock, and a new copy waits for one that is closing', async () => {
  const killed = start(folder);
  await killed.says('first');
  killed.copy.kill('SIGKILL');
  await once(killed.copy, 'exit');

  const closing = start(folder);
  await closing.says('first');
  closing.copy.stdin?.write('closing\n');
  const next = start(folder);
  await new Promise((done) => setTimeout(done, 300)); // long enough for the new copy to try the lock while it is taken
  expect(next.lines).toEqual([]);
  closing.copy.stdin?.write('release\n');
  await next.says('first');
  expect(closing.lines).toEqual(['first']);
});

/** Socket names that every user of the computer can see. */
const openNames = async (): Promise<string[]> => (await readFile('/proc/net/unix', 'utf8')).match(/(?<=@)shop-\S+/g) ?? [];

// Other systems have no file that lists such names, and no folder modes.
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
