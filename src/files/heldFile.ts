// Virus scanners and backup programs read every new file for a moment, and Windows lets nobody else write, move or open it
// meanwhile. So an operation that is refused is tried again; one that is still refused after 1.5 s has another cause and fails.

const HELD: ReadonlySet<unknown> = new Set(['EPERM', 'EACCES', 'EBUSY']);
const PAUSES_MS = [10, 20, 40, 80, 150, 300, 400, 500]; // 1.5 s in all: most readers are gone after the first few

const isHeld = (error: unknown) => error instanceof Error && 'code' in error && HELD.has(error.code);

export async function onceFree<T>(act: () => Promise<T>, pause: (ms: number) => Promise<unknown> = sleep): Promise<T> {
  for (const ms of PAUSES_MS) {
    try {
      return await act();
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    await pause(ms);
  }
  return act();
}

/** Blocks the thread while it waits. */
export function onceFreeNow<T>(act: () => T, pause: (ms: number) => void = holdThread): T {
  for (const ms of PAUSES_MS) {
    try {
      return act();
    } catch (error) {
      if (!isHeld(error)) throw error;
    }
    pause(ms);
  }
  return act();
}

const holdThread = (ms: number) => void Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);
const sleep = (ms: number) => new Promise((done) => setTimeout(done, ms));
