// One port on both loopback addresses, because "localhost" can mean either. It can be closed and opened again under the same
// number, so that connections are really refused in tests.

import { createServer, type RequestListener, type Server } from 'node:http';
import { setTimeout as wait } from 'node:timers/promises';

export interface Door {
  readonly port: number;
  /** Refuses new connections and cuts the open ones. */
  shut(): Promise<void>;
  /** Listens again; does nothing when it listens already, or after `end`. */
  open(): Promise<void>;
  /** Closes the port for good. */
  end(): Promise<void>;
}

const ADDRESSES = ['127.0.0.1', '::1'];
const REOPEN_TRIES = 100;
const REOPEN_EVERY_MS = 20;
const PORT_TRIES = 20; // a free port of one address may be taken on the other

function listen(server: Server, host: string, port: number): Promise<void> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen({ host, port }, () => {
      server.off('error', reject);
      resolve();
    });
  });
}

function close(server: Server): Promise<void> {
  if (!server.listening) return Promise.resolve();
  return new Promise((resolve) => {
    server.close(() => resolve());
    server.closeAllConnections();
  });
}

const codeOf = (error: unknown) => (error instanceof Error && 'code' in error ? error.code : null);
/** The computer doesn't have this address, for instance because it has no IPv6. */
const isMissingAddress = (error: unknown) => ['EADDRNOTAVAIL', 'EAFNOSUPPORT'].includes(String(codeOf(error)));

function portOf(server: Server | undefined): number {
  const address = server?.address();
  return typeof address === 'object' && address !== null ? address.port : 0;
}

/** With port 0 any port that is free on both addresses. */
export async function openDoor(wanted: number, listener: RequestListener): Promise<Door> {
  const servers = ADDRESSES.map((host) => ({ host, server: createServer(listener) }));
  const shut = async () => {
    await Promise.all(servers.map(({ server }) => close(server)));
  };
  const openOn = async (port: number): Promise<number> => {
    let given = port;
    try {
      for (const { host, server } of servers) {
        try {
          await listen(server, host, given);
          given ||= portOf(server);
        } catch (error) {
          if (!isMissingAddress(error)) throw error;
        }
      }
    } catch (error) {
      await shut();
      throw error;
    }
    return given;
  };

  const openAny = async (triesLeft: number): Promise<number> => {
    try {
      return await openOn(wanted);
    } catch (error) {
      if (wanted !== 0 || triesLeft <= 1 || codeOf(error) !== 'EADDRINUSE') throw error;
      return openAny(triesLeft - 1);
    }
  };

  const port = await openAny(PORT_TRIES);
  let isGone = false;
  let opening: Promise<void> | null = null; // two calls of `open` at once would listen twice

  const reopen = async () => {
    // While the port was closed, the system may have given it to another connection for a moment.
    for (let tries = REOPEN_TRIES; !isGone && !servers.some(({ server }) => server.listening); tries -= 1) {
      await openOn(port).catch((error: unknown) => {
        if (tries <= 1 || codeOf(error) !== 'EADDRINUSE') throw error;
        return wait(REOPEN_EVERY_MS);
      });
    }
  };

  return Object.freeze({
    port,
    async shut() {
      await opening;
      await shut();
    },
    open() {
      opening ??= reopen().finally(() => {
        opening = null;
      });
      return opening;
    },
    async end() {
      isGone = true;
      await opening;
      await shut();
    },
  });
}
