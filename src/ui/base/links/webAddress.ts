// Checks and cleans addresses from outside before a page links to them.

/** The address when it is safe to show as a link, else empty. */
export function httpsUrlOrEmpty(text: string): string {
  const url = URL.canParse(text) ? new URL(text) : null; // `URL` removes spaces around the address
  return url?.protocol === 'https:' ? url.href : '';
}

export const isHttpsUrl = (text: string): boolean => httpsUrlOrEmpty(text) !== '';

/** The http(s) address without slashes at the end; empty for any other text. */
export function cleanHttpUrl(text: string | null = ''): string {
  const address = (text ?? '').trim().replace(/\/+$/, '');
  return /^https?:\/\/[^/\s]/i.test(address) && URL.canParse(address) ? address : '';
}
