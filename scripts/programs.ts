// Starts other programs: the tools among the packages, which run to their end, and the project's own programs, which
// run until they are told to end.

import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root } from './packages.mjs';

export interface Outcome {
  readonly code: number;
  /** What the program printed; empty when it went to the terminal. */
  readonly output: string;
}

/**
 * The options of Node.js for running the till. Without them, Node.js trusts only the authorities that are built into it, not
 * those that this computer trusts: behind an antivirus program or an office that inspects all traffic, the till would stay
 * offline.
 */
export const TILL_FLAGS: readonly string[] = ['--use-system-ca'];

const END_MS = 10_000; // a till that uploads its last bills takes longer only when something hangs

/** Runs a program to its end. `show`: what it prints goes straight to the terminal. */
export async function run(program: string, args: readonly string[], o: SpawnOptions & { show?: boolean } = {}): Promise<Outcome> {
  const child = spawn(program, args, { cwd: root, stdio: o.show ? 'inherit' : ['ignore', 'pipe', 'pipe'], ...o });
  const endWithUs = () => child.kill();
  process.once('exit', endWithUs);
  let output = '';
  for (const stream of [child.stdout, child.stderr]) {
    stream?.setEncoding('utf8').on('data', (text: string) => {
      output += text;
    });
  }
  return new Promise((done) => {
    child.on('error', (error) => done({ code: 127, output: error.message }));
    child.on('close', (code) => {
      process.off('exit', endWithUs);
      done({ code: code ?? 1, output });
    });
  });
}

/** Runs a tool that a package brings, under this Node.js. */
export function runTool(
  name: string,
  args: readonly string[],
  o: SpawnOptions & { show?: boolean; from?: string } = {},
): Promise<Outcome> {
  const folder = join(root, 'node_modules', o.from ?? name);
  const { bin }: { bin: string | Record<string, string> } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const file = typeof bin === 'string' ? bin : bin[name];
  if (!file) throw new Error(`The package ${o.from ?? name} has no tool ${name}`);
  return run(process.execPath, [join(folder, file), ...args], o);
}

/**
 * Starts one of the project's TypeScript programs, which ends with this process or when `hangUp` is called. It gets no Ctrl+C
 * from the terminal, which would end the sandbox before the till has sent its last bills.
 */
export function startProgram(
  file: string,
  args: readonly string[],
  { flags = [], ...o }: SpawnOptions & { flags?: readonly string[] } = {},
): ChildProcess {
  const preload = pathToFileURL(join(root, 'scripts/hangUp.mjs')).href;
  return spawn(process.execPath, [...flags, '--import', preload, join(root, file), ...args], {
    cwd: root,
    detached: process.platform !== 'win32', // on Windows, it would open a console window
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    ...o,
  });
}

/** Asks a program to end, and kills it when it doesn't. */
export async function hangUp(child: ChildProcess, patienceMs = END_MS): Promise<void> {
  if (child.exitCode !== null || child.signalCode !== null) return;
  const insist = setTimeout(() => child.kill('SIGKILL'), patienceMs);
  const ended = once(child, 'exit');
  if (child.connected) child.disconnect();
  else child.kill();
  await ended;
  clearTimeout(insist);
}
