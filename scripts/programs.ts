// Starting other programs: the tools among the packages, which run to their end, and our own, which run until they are told.

import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root } from './packages.mjs';

export interface Outcome {
  readonly code: number;
  /** What it printed, when it was not shown. */
  readonly output: string;
}

/**
 * What Node.js is told when it runs the till. Without it, only the authorities count that are built into it, and not those that this computer
 * trusts: behind an antivirus program or an office that reads along, the till would never get online.
 */
export const TILL_FLAGS: readonly string[] = ['--use-system-ca'];

const END_MS = 10_000; // a till that uploads its last bills is slower than this only when something hangs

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
 * Starts a TypeScript program of ours that ends with us, or when `hangUp` says so. It gets no Ctrl+C of its own: the
 * terminal would end the sandbox before the till has said its last words.
 */
export function startProgram(
  file: string,
  args: readonly string[],
  { flags = [], ...o }: SpawnOptions & { flags?: readonly string[] } = {},
): ChildProcess {
  const preload = pathToFileURL(join(root, 'scripts/hangUp.mjs')).href;
  return spawn(process.execPath, [...flags, '--import', preload, join(root, file), ...args], {
    cwd: root,
    detached: process.platform !== 'win32', // there it would open a console window
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    ...o,
  });
}

/** Asks a program to end, and insists when it doesn't. */
export async function hangUp(child: ChildProcess, patienceMs = END_MS): Promise<void> {
  if (child.exitCode !== null || child.signalCode !== null) return;
  const insist = setTimeout(() => child.kill('SIGKILL'), patienceMs);
  const ended = once(child, 'exit');
  if (child.connected) child.disconnect();
  else child.kill();
  await ended;
  clearTimeout(insist);
}
