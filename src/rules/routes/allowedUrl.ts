// A page may name an API path only. A URL that could lead to another server or out of the API is refused before any other code
// reads it.

import { pathOf } from './matchRoute.ts';

const URL_MAX_LENGTH = 2048;

export function isAllowedUrl(url: unknown): url is string {
  if (typeof url !== 'string' || url.length === 0 || url.length > URL_MAX_LENGTH) return false;
  if (!url.startsWith('/') || url.startsWith('//') || url.includes('\\')) return false;
  const path = pathOf(url);
  return /^\/v\d+\//i.test(path) && !path.split('/').some((segment) => segment === '.' || segment === '..');
}
