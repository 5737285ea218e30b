// The update folder: for each channel a signed manifest and the installer that it names, as on the real server. A release can be
// published with wrong values, to test that a till refuses them.

import { createHash, createPublicKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto';
import { isRecord, type JsonRecord, recordsOf } from '../../src/rules/values.ts';
import type { Reply } from '../calls/endpoint.ts';
import { textOf } from '../values.ts';

export interface Releases {
  /** The raw public key, base64: what a till in development takes as its test key. */
  readonly publicKey: string;
  /** Takes {version, installer, channel?, …}; returns a text when the request is wrong. */
  publish(wish: JsonRecord, at: number): JsonRecord | string;
  /** The newest release of a channel, as it was published. */
  latest(channel: string): Release | undefined;
  /** A file of the folder, or the part of it named by the header `range`. */
  file(name: string, range: string | undefined): Reply | null;
  clear(): void;
}

export interface Release {
  readonly manifest: JsonRecord;
  readonly forceUpdate: boolean;
  readonly notes: readonly JsonRecord[];
}

const FORMAT = 'zelmar-desktop-release/1';
const PRODUCT = 'com.zelmar.pos.dev'; // only a till in development takes a test key
const RANGE = /^bytes=(\d+)-(\d*)$/;

const channelOf = (value: unknown) => (value === 'beta' ? 'beta' : 'stable');

function partOf(bytes: Buffer, range: string | undefined): Reply {
  const headers = { 'Content-Type': 'application/octet-stream', 'Accept-Ranges': 'bytes' };
  const [, first, last] = RANGE.exec(range ?? '') ?? [];
  if (first === undefined) return { headers, body: bytes };
  const start = Number(first);
  const end = last ? Math.min(Number(last), bytes.length - 1) : bytes.length - 1;
  if (start > end) return { http: 416, headers: { 'Content-Range': `bytes */${bytes.length}` }, body: new Uint8Array() };
  return {
    http: 206,
    headers: { ...headers, 'Content-Range': `bytes ${start}-${end}/${bytes.length}` },
    body: bytes.subarray(start, end + 1),
  };
}

export function createReleases(signingKey: KeyObject = generateKeyPairSync('ed25519').privateKey): Releases {
  const files = new Map<string, Buffer>();
  const releases = new Map<string, Release>();
  const { x = '' } = createPublicKey(signingKey).export({ format: 'jwk' });

  return Object.freeze({
    publicKey: Buffer.from(x, 'base64url').toString('base64'),
    publish(wish: JsonRecord, at: number) {
      const installer = Buffer.from(textOf(wish.installer), 'base64');
      const version = textOf(wish.version);
      if (version === '' || installer.length === 0) return 'a release needs a version and an installer (base64)';
      const channel = channelOf(wish.channel);
      const manifest: JsonRecord = {
        format: FORMAT,
        product: PRODUCT,
        channel,
        version,
        minimumVersion: wish.minimumVersion ?? null,
        file: `Zelmar-POS-Setup-${version}-x64.exe`,
        size: installer.length,
        sha512: createHash('sha512').update(installer).digest('base64'),
        releasedAt: new Date(at).toISOString(),
        ...(wish.graceHours === undefined ? {} : { graceHours: wish.graceHours }),
        ...(isRecord(wish.manifest) ? wish.manifest : {}),
      };
      const bytes = Buffer.from(JSON.stringify(manifest));
      files.set(`${channel}.json`, bytes);
      files.set(`${channel}.json.sig`, Buffer.from(textOf(wish.signature) || sign(null, bytes, signingKey).toString('base64')));
      files.set(textOf(manifest.file), installer);
      releases.set(channel, { manifest, forceUpdate: wish.forceUpdate === true, notes: recordsOf(wish.notes) });
      return manifest;
    },
    latest: (channel: string) => releases.get(channelOf(channel)),
    file(name: string, range: string | undefined) {
      const bytes = files.get(name);
      return bytes ? partOf(bytes, range) : null;
    },
    clear() {
      files.clear();
      releases.clear();
    },
  });
}
