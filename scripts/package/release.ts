// What an update server offers: the installer, a manifest with its exact size and hash, and the manifest's signature, the only
// thing that a till trusts. The private key is read here and passed on nowhere: not to a file, another program or a message.

import { createPrivateKey, createPublicKey, type KeyObject, sign } from 'node:crypto';
import fs, { readFileSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import type { UpdateChannel } from '../../src/contracts/autoUpdate.ts';
import { hashFile } from '../../src/core/updates/releaseFiles.ts';
import { manifestNameOf, type ReleaseKey, verifyManifest } from '../../src/core/updates/releaseManifest.ts';
import { RELEASE_FORMAT } from '../../src/rules/updates/releaseFile.ts';

export interface Release {
  readonly appId: string;
  readonly version: string;
  readonly channel: UpdateChannel;
  /** Older tills can't make new bills once their time of grace is over. */
  readonly minimumVersion: string | null;
  readonly releasedAt: string;
}

export const SIGNING_KEY_ENV = 'ZELMAR_RELEASE_KEY';

/** Reads the key from a file or the environment. It is deleted from the environment before the tools of the build start. */
export function readSigningKey(file: string | undefined, env: NodeJS.ProcessEnv, trusted: readonly ReleaseKey[]): KeyObject {
  const given = env[SIGNING_KEY_ENV];
  delete env[SIGNING_KEY_ENV];
  if (!file && !given) throw new Error(`No signing key: name its file with --key, or put its text into ${SIGNING_KEY_ENV}.`);
  const key = keyOf(file ? readFileSync(file, 'utf8') : String(given));
  const { x = '' } = createPublicKey(key).export({ format: 'jwk' });
  const publicHalf = Buffer.from(x, 'base64url').toString('base64');
  if (trusted.some((known) => known.key === publicHalf)) return key;
  throw new Error(`No till would take this release: the public half of the signing key, ${publicHalf}, is none of releaseKeys.`);
}

function keyOf(pem: string): KeyObject {
  try {
    const key = createPrivateKey(pem);
    if (key.asymmetricKeyType === 'ed25519') return key;
  } catch {
    // the original message could contain a part of the key
  }
  throw new Error('The signing key must be an Ed25519 key in PEM, as `openssl genpkey -algorithm ed25519` makes one.');
}

/** Writes manifest and signature beside the installer; returns both files, the signature first. */
export async function signRelease(
  installer: string,
  { appId, channel, version, minimumVersion, releasedAt }: Release,
  key: KeyObject,
  keys: readonly ReleaseKey[],
): Promise<string[]> {
  const { size, sha512 } = await hashFile(fs, installer);
  const facts = { product: appId, channel, version, minimumVersion, file: basename(installer), size, sha512, releasedAt };
  const manifest = Buffer.from(`${JSON.stringify({ format: RELEASE_FORMAT, ...facts }, null, 2)}\n`);
  const signature = sign(null, manifest, key).toString('base64');
  const checked = verifyManifest(manifest, signature, { keys, appId, channel });
  if (!checked.ok) throw new Error(`A till would refuse this release: ${checked.reason}.`);
  const file = join(dirname(installer), manifestNameOf(channel));
  writeFileSync(file, manifest);
  writeFileSync(`${file}.sig`, signature);
  return [`${file}.sig`, file];
}
