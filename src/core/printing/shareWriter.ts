// Writes to a shared printer in a separate process. A printer that is switched off blocks the write for minutes, and with it one
// of the four threads that Node.js also needs to look up addresses: four receipts would cut the till off from the network. Giving
// up ends the process, so that nothing is printed later. A process that has written is kept for the next receipt, since starting
// one takes half a second on an old computer.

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

/** Checks all four, because they change one after the other: `killed`, then the signal or the exit code, and `connected` last. */
const isAlive = ({ connected, killed, signalCode, exitCode }: ChildProcess) =>
  connected && !killed && signalCode === null && exitCode === null;

type StartProcess = (program: string, args: string[], options: SpawnOptions) => ChildProcess;

export function createShareWriter(start: StartProcess = spawn): PrinterFs['promises']['writeFile'] {
  const rested: ChildProcess[] = []; // they have finished writing and wait for the next receipts

  function take(): ChildProcess {
    const last = rested.pop();
    if (last && isAlive(last)) return last;
    const writer = start(process.execPath, ['--eval', WRITER], {
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
      serialization: 'advanced', // needed for sending bytes
      windowsHide: true,
    });
    writer.unref(); // it doesn't keep this process running, and ends with it
    writer.channel?.unref();
    return writer;
  }

  return async (path, bytes, { signal: givenUp }) => {
    const writer = take();
    const over = new AbortController();
    const { signal } = over;
    givenUp.addEventListener('abort', () => writer.kill('SIGKILL'), { signal });
    writer.send({ path, bytes }, () => {}); // a failure shows below as the end of the process
    const ended = once(writer, 'exit', { signal }).then(() => [{ code: 'its process has ended' }]);
    const [{ code }] = await Promise.race([once(writer, 'message', { signal }), ended]).finally(() => over.abort());
    if (isAlive(writer)) rested.push(writer);
    if (code) throw Object.assign(new Error(`The printer's share was not written: ${code}`), { code });
  };
}
