// One port on both loopback addresses: the till asks for "localhost", which is either of them. The door can be
// shut and opened again on the same port, so that a test meets a really refused connection.

import { createServer, type RequestListener, type Server } from 'node:http';

export interface Door {
  readonly port: number;
  /** Refuses new connections and cuts the open ones. */
  shut(): Promise<void>;
  /** Listens again; nothing when it does already, or once the door is gone. */
  open(): Promise<void>;
  /** Shuts for good. */
  end(): Promise<void>;
}

const ADDRESSES = ['127.0.0.1', '::1'];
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
/** This computer has no such address, for instance no IPv6. */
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
  return Object.freeze({
    port,
    shut,
    async open() {
      if (!isGone && !servers.some(({ server }) => server.listening)) await openOn(port);
    },
    async end() {
      isGone = true;
      await shut();
    },
  });
}
