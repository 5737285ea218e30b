// Parses a long JSON text in steps. The catalog of a big shop is an answer of 20 MB: parsed in one go it blocks the event loop
// for half a second, and a bill that arrives then waits as long. Here lists are parsed some rows at a time, with a pause for
// other work between two steps.

const STEP_BYTES = 256 * 1024; // parsed in 2 to 5 ms

const QUOTE = 0x22;
const BACKSLASH = 0x5c;
const COMMA = 0x2c;
const COLON = 0x3a;
const OPEN_LIST = 0x5b;
const CLOSE_LIST = 0x5d;
const OPEN_RECORD = 0x7b;
const CLOSE_RECORD = 0x7d;
const SPACES: ReadonlySet<number | undefined> = new Set([0x20, 0x0a, 0x0d, 0x09]);
const BYTE_ORDER_MARK = '\ufeff';

/** Returns what `JSON.parse` would return for the text in `bytes`, and rejects where it would throw. */
export async function readLongJson(bytes: Uint8Array, pause: () => Promise<unknown>): Promise<unknown> {
  const text = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  let at = text.toString('utf8', 0, 3) === BYTE_ORDER_MARK ? 3 : 0;
  let stepFrom = at;

  function take(byte: number): boolean {
    while (SPACES.has(text[at])) at += 1;
    if (text[at] !== byte) return false;
    at += 1;
    return true;
  }

  function need(byte: number): void {
    if (!take(byte)) throw new SyntaxError(`no JSON at byte ${at}`);
  }

  function parseNext(): unknown {
    const from = at;
    at = endOfValue(text, from);
    return JSON.parse(text.toString('utf8', from, at));
  }

  async function readList(): Promise<unknown[]> {
    const items: unknown[] = [];
    if (take(CLOSE_LIST)) return items;
    let from = at; // where the rows begin that were scanned but not parsed yet
    for (;;) {
      at = endOfValue(text, at);
      const isMore = text[at] === COMMA;
      if (!isMore || at - from >= STEP_BYTES) {
        const rows: unknown[] = JSON.parse(`[${text.toString('utf8', from, at)}]`);
        if (rows.length === 0) throw new SyntaxError(`no value at byte ${from}`);
        for (const row of rows) items.push(row);
        from = at + 1;
      }
      if (!isMore) break;
      at += 1;
      if (at - stepFrom < STEP_BYTES) continue;
      await pause();
      stepFrom = at;
    }
    need(CLOSE_LIST);
    return items;
  }

  async function readRecord(): Promise<unknown> {
    const members: [string, unknown][] = [];
    if (take(CLOSE_RECORD)) return {};
    do {
      const name = parseNext();
      if (typeof name !== 'string') throw new SyntaxError(`no name before byte ${at}`);
      need(COLON);
      members.push([name, await readValue()]);
    } while (take(COMMA));
    need(CLOSE_RECORD);
    return Object.fromEntries(members);
  }

  function readValue(): unknown {
    if (take(OPEN_RECORD)) return readRecord();
    if (take(OPEN_LIST)) return readList();
    return parseNext();
  }

  const value = await readValue();
  while (SPACES.has(text[at])) at += 1;
  if (at < text.length) throw new SyntaxError(`more than one value at byte ${at}`);
  return value;
}

/** Returns where the value or name that begins at `from` ends; only parsing shows whether it is well-formed. */
function endOfValue(text: Uint8Array, from: number): number {
  let depth = 0;
  let isText = false;
  let at = from;
  for (; at < text.length; at += 1) {
    const byte = text[at];
    if (isText) {
      if (byte === BACKSLASH) at += 1;
      else if (byte === QUOTE) isText = false;
    } else if (byte === QUOTE) {
      isText = true;
    } else if (byte === OPEN_LIST || byte === OPEN_RECORD) {
      depth += 1;
    } else if (byte === CLOSE_LIST || byte === CLOSE_RECORD) {
      if (depth === 0) break;
      depth -= 1;
    } else if (depth === 0 && (byte === COMMA || byte === COLON)) {
      break;
    }
  }
  return at;
}
