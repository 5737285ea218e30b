// Reads the URL of a request: its path, its query, and the table entry whose pattern it matches. URLs come from pages, so nothing
// in one may throw.

/** The path of a relative URL, without query and one trailing "/". */
export function pathOf(url: unknown): string {
  const path = typeof url === 'string' ? (url.split(/[?#]/, 1)[0] ?? '') : '';
  return path.length > 1 && path.endsWith('/') ? path.slice(0, -1) : path;
}

export function queryOf(url: unknown): Record<string, string> {
  const whole = typeof url === 'string' ? url : '';
  const start = whole.indexOf('?');
  if (start < 0) return {};
  const query = whole.slice(start + 1).split('#', 1)[0] ?? '';
  const values: Record<string, string> = {};
  for (const pair of query.split('&')) {
    if (pair === '') continue;
    const equals = pair.indexOf('=');
    const name = decodeForm(equals < 0 ? pair : pair.slice(0, equals));
    const value = equals < 0 ? '' : decodeForm(pair.slice(equals + 1));
    Object.defineProperty(values, name, { value, enumerable: true, configurable: true, writable: true });
  }
  return values;
}

// Decodes bytes instead of calling decodeURIComponent: a stray "%" stays as written, and broken UTF-8 becomes U+FFFD instead of
// throwing.
function decodeForm(text: string): string {
  const bytes: number[] = [];
  const encoded = new TextEncoder().encode(text.replaceAll('+', ' '));
  for (let i = 0; i < encoded.length; i++) {
    const hex = encoded[i] === 0x25 ? String.fromCharCode(encoded[i + 1] ?? 0, encoded[i + 2] ?? 0) : '';
    if (/^[0-9a-f]{2}$/i.test(hex)) {
      bytes.push(Number.parseInt(hex, 16));
      i += 2;
    } else bytes.push(encoded[i] ?? 0);
  }
  return new TextDecoder('utf-8', { ignoreBOM: true }).decode(new Uint8Array(bytes));
}

const segmentsOf = (path: unknown) => pathOf(path).split('/').slice(1);

/** The decoded parameters of a match (empty for a pattern without any), or null. */
export function matchPattern(pattern: unknown, path: unknown): Record<string, string> | null {
  return matchSegments(segmentsOf(pattern), segmentsOf(path));
}

function matchSegments(wanted: readonly string[], given: readonly string[]): Record<string, string> | null {
  if (wanted.length !== given.length) return null;
  const params: Record<string, string> = {};
  for (const [i, part] of wanted.entries()) {
    const segment = given[i] ?? '';
    if (part.startsWith(':')) {
      if (segment === '') return null;
      try {
        params[part.slice(1)] = decodeURIComponent(segment);
      } catch {
        return null;
      }
    } else if (part !== segment && part.toLowerCase() !== segment.toLowerCase()) return null;
  }
  return params;
}

export interface RouteMatch<E> {
  readonly entry: E;
  readonly params: Readonly<Record<string, string>>;
}

/** The matching entry with the most literal segments; the first of equals. */
export function matchRoute<E extends { readonly method: string; readonly pattern: string }>(
  table: readonly E[],
  method: unknown,
  url: unknown,
): RouteMatch<E> | null {
  const wanted = typeof method === 'string' ? method.toUpperCase() : '';
  const given = segmentsOf(url);
  let best: RouteMatch<E> | null = null;
  let bestLiterals = -1;
  for (const candidate of table) {
    if (candidate.method !== wanted) continue;
    const pattern = segmentsOf(candidate.pattern);
    const params = matchSegments(pattern, given);
    if (!params) continue;
    const literals = pattern.filter((part) => !part.startsWith(':')).length;
    if (literals > bestLiterals) {
      best = { entry: candidate, params };
      bestLiterals = literals;
    }
  }
  return best;
}
