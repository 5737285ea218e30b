// The folder of signed releases behind a small server of its own, whose answers a test may bend.

import type { IncomingMessage, ServerResponse } from 'node:http';
import { createReleases } from '../../sandbox/http/releases.ts';
import type { JsonRecord } from '../../src/rules/values.ts';
import { serveHttp } from './loopback.ts';

export interface UpdateFolder {
  readonly origin: string;
  readonly url: string;
  /** The raw public key, base64. */
  readonly key: string;
  /** What was asked for so far: a file's name, with its range. */
  readonly asked: string[];
  publish(version: string, installer: Buffer, more?: JsonRecord): void;
  /** Answers first; true = nothing more to say. */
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
