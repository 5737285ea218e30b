// Builds the local address under which this computer serves a web picture from its own image cache. Pages and print documents
// load pictures only from there, so that a receipt has its logo without the internet too.

export const APP_IMG_PREFIX = 'app-img://img/';

export const MAX_IMAGE_URL = 2048; // characters of the web address in its normal form

/** Null for an address that may not be served: another scheme, a user name or password in it, too long. */
export function appImgUrlFor(address: string): string | null {
  const url = URL.parse(address);
  if (!url || !/^https?:$/.test(url.protocol) || url.username || url.password) return null;
  url.hash = '';
  if (url.href.length > MAX_IMAGE_URL) return null;
  return APP_IMG_PREFIX + Buffer.from(url.href).toString('base64url');
}
