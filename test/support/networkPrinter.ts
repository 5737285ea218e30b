// A network printer on loopback. Like real ones, it takes one raw job per connection, and it can have the habits that make
// printing difficult. Reading a job stands for printing it; closing the connection tells that the paper is out.

import { once } from 'node:events';
import { createServer, type Socket } from 'node:net';

export interface PrinterHabits {
  /** After this many bytes of its first job, it stops reading and cuts the connection. */
  readonly dropsAfter?: number;
  /** Drops it without a reset. */
  readonly dropsQuietly?: boolean;
  /** Sent as soon as somebody connects, because some printers report their state without being asked. */
  readonly says?: Uint8Array;
  /** Keeps the connection open after the job until `hangUp`. */
  readonly closesLate?: boolean;
  /** Ends the connection behind a whole job with a reset. */
  readonly endsWithReset?: boolean;
}

export interface NetworkPrinter {
  readonly host: string;
  readonly port: number;
  /** The bytes of each job so far, complete or not. */
  jobs(): Uint8Array[];
  /** Resolves when the n-th job (from 1) has arrived completely. */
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
      if (!isFirst || habits.dropsAfter === undefined || taken < habits.dropsAfter) return;
      if (habits.dropsQuietly) socket.destroy();
      else socket.resetAndDestroy();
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
