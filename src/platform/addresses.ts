// The program speaks of its pages by their outer address ("app://…"), which a browser would hand to the system as somebody
// else's protocol. Inside the browser the same pages live at a secure address of their own. This is the border.

export interface Addresses {
  toInner(url: string): string;
  toOuter(url: string): string;
}

/** Both without a trailing slash. Addresses of other places pass unchanged. */
export function createAddresses(outer: string, inner: string): Addresses {
  return Object.freeze({
    toInner: (url: string) => replaceOrigin(url, outer, inner),
    toOuter: (url: string) => replaceOrigin(url, inner, outer),
  });
}

function replaceOrigin(url: string, from: string, to: string): string {
  if (!url.startsWith(from)) return url;
  const rest = url.slice(from.length);
  // "app://name.else/" and "app://name:1/" begin the same way and are other places.
  return rest === '' || /^[/?#]/.test(rest) ? to + rest : url;
}
