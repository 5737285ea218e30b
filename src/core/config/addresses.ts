// Checks of the server addresses that come from outside: environment, build profile, the main process's start message.
// A login token must never travel in clear or to another host, so each address is brought to one form and compared in it.

export const DEFAULT_API_BASE_PATH = '';

const BASE_PATH_LENGTH = 100; // characters
const PATH_SEGMENT = /^[A-Za-z0-9._~-]+$/;
const LOOPBACK_HOSTS: ReadonlySet<string> = new Set(['localhost', '127.0.0.1', '::1', '[::1]']);

const isHttp = (url: URL) => url.protocol === 'http:' || url.protocol === 'https:';

export function toOrigin(address: string): string {
  const url = URL.parse(String(address).trim());
  if (!url) throw new Error(`Invalid API origin: ${address}`);
  if (!isHttp(url)) throw new Error(`API origin must be http(s): ${address}`);
  return url.origin;
}

export function isLoopbackOrigin(address: string): boolean {
  const url = URL.parse(String(address));
  return url !== null && isHttp(url) && LOOPBACK_HOSTS.has(url.hostname.toLowerCase());
}

/** Empty, or "/" and plain segments: such a path can't lead a call to another host. */
export function normaliseBasePath(value: unknown): string {
  if (value == null) return DEFAULT_API_BASE_PATH;
  const path = String(value).trim().replace(/\/+$/, '');
  if (path === '') return DEFAULT_API_BASE_PATH;
  const segments = path.slice(1).split('/');
  const isPlain = segments.every((segment) => PATH_SEGMENT.test(segment) && segment !== '.' && segment !== '..');
  if (path.length > BASE_PATH_LENGTH || !path.startsWith('/') || !isPlain) throw new Error('Invalid API base path');
  return path;
}

export type AddressFault = 'bad' | 'not-https';

/** Accepts an address without user name, password, query or fragment, over https or on this computer; returns origin and path. */
export function plainAddress(value: string): { readonly address: string } | { readonly fault: AddressFault } {
  const url = URL.parse(value);
  if (!url || url.username || url.password || url.search || url.hash) return { fault: 'bad' };
  if (url.protocol !== 'https:' && !isLoopbackOrigin(value)) return { fault: 'not-https' };
  return { address: (url.origin + url.pathname).replace(/\/+$/, '') };
}

/** The update folder or the help address of a development profile; empty for one that may not be used. */
export function updateUrlFrom(value: unknown, approved: boolean): string {
  const checked = plainAddress(String(value ?? '').trim());
  if ('fault' in checked) return '';
  return approved || isLoopbackOrigin(checked.address) ? checked.address : '';
}
