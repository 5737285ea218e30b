// An update server: a folder of files, which a till fetches in pieces.

import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';

export interface ReleaseServer {
  /** Offers the files of this folder from now on. */
  offer(folder: string): void;
  stop(): void;
}

export async function startReleaseServer(port: number): Promise<ReleaseServer> {
  let offered: string | null = null;
  const server = createServer(({ url = '', headers }, answer) => {
    const file = offered && join(offered, url);
    if (!file || !existsSync(file)) return void answer.writeHead(404).end();
    const bytes = readFileSync(file);
    const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? '') ?? [];
    if (from === undefined) return void answer.end(bytes);
    const part = bytes.subarray(Number(from), to ? Number(to) + 1 : undefined);
    const range = `bytes ${from}-${Number(from) + part.length - 1}/${bytes.length}`;
    answer.writeHead(206, { 'content-range': range }).end(part);
  });
  await once(server.listen(port, '127.0.0.1'), 'listening');
  return Object.freeze<ReleaseServer>({
    offer(folder) {
      offered = folder;
    },
    stop() {
      server.close();
      server.closeAllConnections();
    },
  });
}
