// A network printer on loopback: takes raw jobs as such printers do, one connection each, and can have the habits that make
// printing hard. Reading is the printing; closing tells that the paper is out.

import { once } from 'node:events';
import { createServer, type Socket } from 'node:net';

export interface PrinterHabits {
  /** Falls silent after so many bytes of its first job and cuts the line. */
  readonly dropsAfter?: number;
  /** Sent as soon as somebody connects: printers tell their state unasked. */
  readonly says?: Uint8Array;
  /** Keeps the connection open after the job until `hangUp`. */
  readonly closesLate?: boolean;
  /** Ends the connection behind a whole job with a reset. */
  readonly endsWithReset?: boolean;
}

export interface NetworkPrinter {
  readonly host: string;
  readonly port: number;
  /** The bytes of each job so far, whole or torn. */
  jobs(): Uint8Array[];
  /** Waits for the n-th job (from 1) to have come whole. */
  whole(n: number): Promise<Uint8Array>;
  hangUp(): void;
  stop(): Promise<void>;
}

export async function startNetworkPrinter(habits: PrinterHabits = {}): Promise<NetworkPrinter> {
  const jobs: { chunks: Buffer[]; end: PromiseWithResolvers<void> }[] = [];
  const open = new Set<Socket>();
  const server = createServer({ allowHalfOpen: true }, (socket) => {
    const job = { chunks: [] as Buffer[], end: Promise.withResolvers<void>() };
    const isFirst = jobs.push(job) === 1;
    let taken = 0;
    open.add(socket);
    socket.on('error', () => {});
    socket.on('close', () => open.delete(socket));
    if (habits.says) socket.write(habits.says);
    socket.on('data', (chunk) => {
      job.chunks.push(chunk);
      taken += chunk.length;
      if (isFirst && habits.dropsAfter !== undefined && taken >= habits.dropsAfter) socket.resetAndDestroy();
    });
    socket.on('end', () => {
      job.end.resolve();
      if (habits.endsWithReset) socket.resetAndDestroy();
      else if (!habits.closesLate) socket.end();
    });
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const address = server.address();
  if (address === null || typeof address === 'string') throw new Error('The printer has no port.');

  return {
    host: '127.0.0.1',
    port: address.port,
    jobs: () => jobs.map(({ chunks }) => Buffer.concat(chunks)),
    whole: async (n) => {
      while (jobs.length < n) await once(server, 'connection');
      await jobs[n - 1]?.end.promise;
      return Buffer.concat(jobs[n - 1]?.chunks ?? []);
    },
    hangUp: () => {
      for (const socket of open) socket.end();
    },
    stop: async () => {
      for (const socket of open) socket.destroy();
      server.close();
      await once(server, 'close');
    },
  };
}
