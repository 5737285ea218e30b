// Writing to a shared printer, in a process of its own. One that is switched off holds the write for minutes, and with it one of the four
// threads with which Node.js looks up addresses, too: four receipts would cut the till off. Whoever gives up ends the process, and nothing
// is printed behind his back.

import { spawn } from 'node:child_process';
import type { PrinterFs } from './transports.ts';

const WRITE = `
  const bytes = [];
  process.stdin.on('data', (some) => bytes.push(some)).on('end', () => {
    try {
      require('node:fs').writeFileSync(process.argv[1], Buffer.concat(bytes));
    } catch ({ code, message }) {
      process.stdout.write(code ?? message);
      process.exitCode = 1;
    }
  });`;

export const writeApart: PrinterFs['promises']['writeFile'] = (path, bytes, { signal }) =>
  new Promise((done, fail) => {
    const writer = spawn(process.execPath, ['--eval', WRITE, path], {
      stdio: ['pipe', 'pipe', 'ignore'],
      windowsHide: true,
      signal,
      killSignal: 'SIGKILL',
    });
    let code = '';
    writer.stdout.setEncoding('utf8').on('data', (text: string) => {
      code += text;
    });
    writer.on('error', fail).on('close', (end) => {
      if (end === 0) done();
      else fail(Object.assign(new Error(`The printer's share was not written: ${code}`), { code }));
    });
    writer.stdin.on('error', () => {}); // it has ended, which is told above
    writer.stdin.end(bytes);
  });
