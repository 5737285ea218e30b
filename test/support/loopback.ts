// Small servers on loopback, for tests that need a server with one particular misbehaviour.

import { createServer, type RequestListener } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import { type AddressInfo, createServer as createTcpServer, type Server, type Socket } from 'node:net';
import { KEY } from './certificates.ts';

export interface LoopbackServer {
  readonly origin: string;
  /** Number of connections accepted so far. */
  connections(): number;
  stop(): Promise<void>;
}

export function serveHttp(onRequest: RequestListener): Promise<LoopbackServer> {
  return listen(createServer(onRequest));
}

/** `cert` is one of the certificates in certificates.ts. */
export async function serveHttps(cert: string, onRequest: RequestListener): Promise<LoopbackServer> {
  const server = await listen(createSecureServer({ cert, key: KEY }, onRequest));
  return { ...server, origin: server.origin.replace('http:', 'https:') };
}

/** For answers that no HTTP server would give. */
export function serveTcp(onSocket: (socket: Socket) => void): Promise<LoopbackServer> {
  return listen(createTcpServer(onSocket));
}

async function listen(server: Server): Promise<LoopbackServer> {
  const open = new Set<Socket>();
  let connections = 0;
  server.on('connection', (socket) => {
    connections += 1;
    open.add(socket);
    socket.on('error', () => {});
    socket.on('close', () => open.delete(socket));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return {
    origin: `http://127.0.0.1:${port}`,
    connections: () => connections,
    stop: () => {
      for (const socket of open) socket.destroy();
      return new Promise((resolve) => server.close(() => resolve()));
    },
  };
}
