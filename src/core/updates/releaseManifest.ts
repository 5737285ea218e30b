// Verifies the manifest of a new version, which is the only reason to trust its installer: there is no certificate and no outside
// updater. The manifest is checked with public keys that are built into the program, and names the product, the channel, and the
// exact bytes of the installer.

import { createPublicKey, type KeyObject, verify } from 'node:crypto';
import { UpdateChannel } from '../../contracts/autoUpdate.ts';
import { INSTALLER_NAME, MAX_MANIFEST_LENGTH, RELEASE_FORMAT } from '../../rules/updates/releaseFile.ts';
import { parseVersion } from '../../rules/updates/version.ts';
import { isRecord, type JsonRecord, parse } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

export interface ReleaseKey {
  readonly id: string;
  /** The raw 32 bytes of an Ed25519 public key, as base64. */
  readonly key: string;
}

/** What a release must fulfil to be accepted on this computer. */
export interface ReleaseRule {
  readonly keys: readonly ReleaseKey[];
  readonly appId: string;
  readonly channel: UpdateChannel;
}

export interface ReleaseManifest {
  readonly product: string;
  readonly channel: UpdateChannel;
  readonly version: string;
  readonly minimumVersion: string | null;
  /** The installer's name; a plain one, without folders. */
  readonly file: string;
  readonly size: number;
  /** The installer's hash, as base64. */
  readonly sha512: string;
  readonly releasedAt: string;
  /** How long a version below the minimum may still make new bills. */
  readonly graceHours: number | null;
  /** The id of the key that verified the manifest. */
  readonly keyId: string;
}

export type ManifestFault =
  | 'manifest-size'
  | 'bad-signature'
  | 'manifest-json'
  | 'manifest-format'
  | 'other-product'
  | 'other-channel'
  | 'bad-version'
  | 'bad-minimum'
  | 'bad-file-name'
  | 'bad-size'
  | 'bad-hash';

export type ManifestCheck =
  { readonly ok: true; readonly manifest: ReleaseManifest } | { readonly ok: false; readonly reason: ManifestFault };

export const MAX_INSTALLER_BYTES = 2 ** 30;
export const GRACE_HOURS_MAX = 720; // 30 days

const SIGNATURE_BYTES = 64;
const DIGEST_BYTES = 64;
const KEY_BYTES = 32;
const DATE_MAX = 40; // characters
/** Goes before the raw key to make the DER format that Node.js reads. */
const ED25519_HEADER = Buffer.from('302a300506032b6570032100', 'hex');

const bytesOf = (base64: string) => Buffer.from(base64, 'base64');

export function manifestNameOf(channel: unknown): string {
  return channel === UpdateChannel.Beta ? 'beta.json' : 'stable.json';
}

export function publicKeyOf(base64: string): KeyObject {
  const raw = bytesOf(base64);
  if (raw.length !== KEY_BYTES) throw new Error('A release key has 32 bytes');
  return createPublicKey({ key: Buffer.concat([ED25519_HEADER, raw]), format: 'der', type: 'spki' });
}

/** The id of the first key that verifies the signature, or null; invalid keys are skipped. */
export function verifySignature(bytes: Uint8Array, signature: string, keys: readonly ReleaseKey[]): string | null {
  const signed = bytesOf(signature.trim());
  if (signed.length !== SIGNATURE_BYTES) return null;
  const isSignedWith = ({ key }: ReleaseKey) => {
    try {
      return verify(null, bytes, publicKeyOf(key), signed);
    } catch (error) {
      noteLoss(error);
      return false;
    }
  };
  return keys.find(isSignedWith)?.id ?? null;
}

export function verifyManifest(bytes: unknown, signature: string, rule: ReleaseRule): ManifestCheck {
  if (!(bytes instanceof Uint8Array) || bytes.length === 0 || bytes.length > MAX_MANIFEST_LENGTH) return refuse('manifest-size');
  const keyId = verifySignature(bytes, signature, rule.keys);
  if (keyId === null) return refuse('bad-signature'); // its content is not even parsed
  const value = parse(new TextDecoder().decode(bytes));
  if (value === null) return refuse('manifest-json');
  if (!isRecord(value) || value.format !== RELEASE_FORMAT) return refuse('manifest-format');
  return manifestOf(value, rule, keyId);
}

function manifestOf(value: JsonRecord, { appId, channel }: ReleaseRule, keyId: string): ManifestCheck {
  const { version, minimumVersion, file, size, sha512, releasedAt } = value;
  if (value.product !== appId) return refuse('other-product');
  if (value.channel !== channel) return refuse('other-channel');
  if (!isVersion(version)) return refuse('bad-version');
  if (minimumVersion != null && !isVersion(minimumVersion)) return refuse('bad-minimum');
  if (typeof file !== 'string' || !INSTALLER_NAME.test(file)) return refuse('bad-file-name');
  if (!isWholeNumber(size) || size < 1 || size > MAX_INSTALLER_BYTES) return refuse('bad-size');
  if (typeof sha512 !== 'string' || bytesOf(sha512).length !== DIGEST_BYTES) return refuse('bad-hash');
  const manifest: ReleaseManifest = Object.freeze({
    product: appId,
    channel,
    version: version.trim(),
    minimumVersion: minimumVersion?.trim() ?? null,
    file,
    size,
    sha512,
    releasedAt: typeof releasedAt === 'string' ? releasedAt.slice(0, DATE_MAX) : '',
    graceHours: graceHoursOf(value.graceHours),
    keyId,
  });
  return Object.freeze({ ok: true, manifest });
}

const isVersion = (value: unknown): value is string => parseVersion(value) !== null;
const isWholeNumber = (value: unknown): value is number => Number.isSafeInteger(value);

function graceHoursOf(value: unknown): number | null {
  return typeof value === 'number' && value >= 1 && value <= GRACE_HOURS_MAX ? Math.round(value) : null;
}

function refuse(reason: ManifestFault): ManifestCheck {
  return Object.freeze({ ok: false, reason });
}
