// The content security policy of every page. Inline styles are allowed because the screens create them at run time. Apart from
// pictures, everything else must come from the program's own files.

const CSP_DIRECTIVES: readonly string[] = Object.freeze([
  "default-src 'none'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' app-img: data: blob:",
  "font-src 'self'",
  "connect-src 'self'",
  "frame-src 'none'",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
]);

const PLAIN_ORIGIN = /^https?:\/\/[A-Za-z0-9.[\]:-]+$/; // nothing in it can end the directive

/**
 * The origins of pictures must pass the policy, because otherwise the request guard never sees their requests. The guard then
 * redirects each of them to the pictures stored on this computer, so none leaves it.
 */
export function cspFor(imageOrigins: readonly string[] = []): string {
  const origins = imageOrigins.map((address) => URL.parse(address)?.origin ?? '').filter((origin) => PLAIN_ORIGIN.test(origin));
  const extra = [...new Set(origins)].map((origin) => ` ${origin}`).join('');
  return CSP_DIRECTIVES.map((directive) => (directive.startsWith('img-src') ? directive + extra : directive)).join('; ');
}
