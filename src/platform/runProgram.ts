// Runs one of the system's small programs (secret-tool, lp, notify-send …) and tells how it ended. Arguments are a list and
// never a command line, so no name or text can turn into a command. It never fails: a missing program is an ordinary answer
// on a computer that we did not set up.

import { spawn } from 'node:child_process';

export interface ProgramEnd {
  /** The exit code, or why there is none. */
  readonly code: number | 'missing' | 'stopped';
  readonly out: string;
  readonly err: string;
}

export interface ProgramOptions {
  readonly input?: string | Uint8Array;
  readonly ms: number;
  readonly env?: Record<string, string>;
}

export type RunProgram = (program: string, args: readonly string[], o: ProgramOptions) => Promise<ProgramEnd>;

export const runProgram: RunProgram = (program, args, { input, ms, env }) =>
  new Promise((resolve) => {
    const child = spawn(program, args, { env: { ...process.env, ...env }, timeout: ms, killSignal: 'SIGKILL' });
    const out: Buffer[] = [];
    const err: Buffer[] = [];
    const end = (code: ProgramEnd['code']) =>
      resolve({ code, out: Buffer.concat(out).toString('utf8'), err: Buffer.concat(err).toString('utf8').trim() });
    child.stdout.on('data', (chunk: Buffer) => out.push(chunk));
    child.stderr.on('data', (chunk: Buffer) => err.push(chunk));
    child.stdin.on('error', () => undefined); // a program may end without reading its input
    child.on('error', () => end('missing'));
    child.on('close', (code) => end(code ?? 'stopped'));
    child.stdin.end(input);
  });
