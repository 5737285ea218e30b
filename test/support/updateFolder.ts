// The folder of signed releases on a small server of its own, whose answers a test can change.

import type { IncomingMessage, ServerResponse } from 'node:http';
import { createReleases } from '../../sandbox/http/releases.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { serveHttp } from './loopback.ts';

export interface UpdateFolder {
  readonly origin: string;
  readonly url: string;
  /** The raw public key, base64. */
  readonly key: string;
  /** The files requested so far, with the requested range. */
  readonly asked: string[];
  publish(version: string, installer: Buffer, more?: JsonRecord): void;
  /** `answer` handles each request first; when it returns true, the server adds nothing. */
  bend(answer: ((request: IncomingMessage, response: ServerResponse) => boolean) | null): void;
  stop(): Promise<void>;
}

export async function openUpdateFolder(): Promise<UpdateFolder> {
  const releases = createReleases();
  const asked: string[] = [];
  let bent: Parameters<UpdateFolder['bend']>[0] = null;

  const server = await serveHttp((request, response) => {
    const name = (request.url ?? '').replace('/updates/', '');
    const { range } = request.headers;
    asked.push(range ? `${name} ${range.replace('bytes=', '')}` : name);
    if (bent?.(request, response)) return;
    const reply = releases.file(name, range);
    response.writeHead(reply?.http ?? (reply ? 200 : 404), reply?.headers).end(reply?.body);
  });
  return {
    origin: server.origin,
    url: `${server.origin}/updates`,
    key: releases.publicKey,
    asked,
    publish(version, installer, more = {}) {
      const told = releases.publish({ version, installer: installer.toString('base64'), ...more }, Date.now());
      if (typeof told === 'string') throw new Error(told);
    },
    bend(answer) {
      bent = answer;
    },
    stop: server.stop,
  };
}
