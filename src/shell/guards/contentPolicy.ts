// The policy that every page is served with. Inline styles stay allowed, since the screens make them while they run; nothing else
// comes from anywhere but the program's own files.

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
 * A picture's address must get past the policy, or the request guard never sees it. The guard then turns every such request to the
 * pictures that are kept here, so none of them leaves the computer.
 */
export function cspFor(imageOrigins: readonly string[] = []): string {
  const origins = imageOrigins.map((address) => URL.parse(address)?.origin ?? '').filter((origin) => PLAIN_ORIGIN.test(origin));
  const extra = [...new Set(origins)].map((origin) => ` ${origin}`).join('');
  return CSP_DIRECTIVES.map((directive) => (directive.startsWith('img-src') ? directive + extra : directive)).join('; ');
}
