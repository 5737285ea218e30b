// Writing to a shared printer, in a process of its own. One that is switched off holds the write for minutes, and with it one of the four
// threads with which Node.js looks up addresses, too: four receipts would cut the till off. Whoever gives up ends the process, and nothing
// is printed behind his back. One that has written stays for the next receipt: on an old computer a new one takes half a second to start.

import { type ChildProcess, type SpawnOptions, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { PrinterFs } from './transports.ts';

const WRITER = `
  process.on('message', ({ path, bytes }) => {
    try {
      require('node:fs').writeFileSync(path, bytes);
      process.send({});
    } catch ({ code, message }) {
      process.send({ code: code ?? message });
    }
  });`;

/** That a process has ended is known before the line to it is closed, and that it is to end before that. */
const isAlive = ({ connected, killed, signalCode, exitCode }: ChildProcess) =>
  connected && !killed && signalCode === null && exitCode === null;

type StartProcess = (program: string, args: string[], options: SpawnOptions) => ChildProcess;

export function createShareWriter(start: StartProcess = spawn): PrinterFs['promises']['writeFile'] {
  const rested: ChildProcess[] = []; // they have written, and are there for the next receipts

  function take(): ChildProcess {
    const last = rested.pop();
    if (last && isAlive(last)) return last;
    const writer = start(process.execPath, ['--eval', WRITER], {
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
      serialization: 'advanced', // bytes
      windowsHide: true,
    });
    writer.unref(); // it ends with us
    writer.channel?.unref();
    return writer;
  }

  return async (path, bytes, { signal: givenUp }) => {
    const writer = take();
    const over = new AbortController();
    const { signal } = over;
    givenUp.addEventListener('abort', () => writer.kill('SIGKILL'), { signal });
    writer.send({ path, bytes }, () => {}); // its end is told below
    const ended = once(writer, 'exit', { signal }).then(() => [{ code: 'its process has ended' }]);
    const [{ code }] = await Promise.race([once(writer, 'message', { signal }), ended]).finally(() => over.abort());
    if (isAlive(writer)) rested.push(writer);
    if (code) throw Object.assign(new Error(`The printer's share was not written: ${code}`), { code });
  };
}
