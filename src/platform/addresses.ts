// The program names its pages by an outer address ("app://…"). The browser doesn't know that protocol and would hand it to the
// system, so inside the browser the same pages have a secure address (https). This file translates between the two.

export interface Addresses {
  toInner(url: string): string;
  toOuter(url: string): string;
}

/** Both origins come without a trailing slash. Addresses of other origins are returned unchanged. */
export function createAddresses(outer: string, inner: string): Addresses {
  return Object.freeze({
    toInner: (url: string) => replaceOrigin(url, outer, inner),
    toOuter: (url: string) => replaceOrigin(url, inner, outer),
  });
}

function replaceOrigin(url: string, from: string, to: string): string {
  if (!url.startsWith(from)) return url;
  const rest = url.slice(from.length);
  // "app://name.else/" and "app://name:1/" start with the same text but are other origins.
  return rest === '' || /^[/?#]/.test(rest) ? to + rest : url;
}
