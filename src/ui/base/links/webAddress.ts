// Addresses that come from outside, before a page links to them.

/** An address that may be shown as a link, else empty. */
export function httpsUrlOrEmpty(text: string): string {
  const url = URL.canParse(text) ? new URL(text) : null; // it cuts blanks off by itself
  return url?.protocol === 'https:' ? url.href : '';
}

export const isHttpsUrl = (text: string): boolean => httpsUrlOrEmpty(text) !== '';

/** Of a shop's own page, without slashes at the end; empty for anything else. */
export function cleanHttpUrl(text: string | null = ''): string {
  const address = (text ?? '').trim().replace(/\/+$/, '');
  return /^https?:\/\/[^/\s]/i.test(address) && URL.canParse(address) ? address : '';
}
