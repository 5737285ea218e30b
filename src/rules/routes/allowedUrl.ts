// A page names an API path, never an address: whatever could leave the one server or its API is refused before anything
// else looks at it.

import { pathOf } from './matchRoute.ts';

const URL_MAX_LENGTH = 2048;

export function isAllowedUrl(url: unknown): url is string {
  if (typeof url !== 'string' || url.length === 0 || url.length > URL_MAX_LENGTH) return false;
  if (!url.startsWith('/') || url.startsWith('//') || url.includes('\\')) return false;
  const path = pathOf(url);
  return /^\/v\d+\//i.test(path) && !path.split('/').some((segment) => segment === '.' || segment === '..');
}
