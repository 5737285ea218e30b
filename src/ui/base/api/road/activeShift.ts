// Many screens ask whether a shift is open, also at the moment in which one is opened or closed. An answer that such a write has overtaken
// would send the cashier to the shift screen although a shift is open.

import type { RouterReply } from '../../../../contracts/requests.ts';
import type { HandlerName } from '../../../../rules/routes/routeTable.ts';
import { isRecord, recordOf } from '../../../../rules/values.ts';

export interface ActiveShiftDeps {
  readonly elapsed: () => number;
  readonly sleep: (ms: number) => Promise<void>;
}

export interface ActiveShift {
  noteWrite(handler: HandlerName | undefined): void;
  /** Sends the question, and repeats it when a write may have made the answer wrong. */
  ask(send: () => Promise<RouterReply>): Promise<{ readonly reply: RouterReply; readonly source: string }>;
}

const NO_SHIFT_REASK_WINDOW_MS = 10_000;
const NO_SHIFT_REASK_DELAY_MS = 60;
/** A server that failed for a moment usually answers again after this delay. */
const SILENT_REASK_DELAY_MS = 3_000;
const NO_SHIFT = /shift does not exist|no active shift/i;

export function noActiveShiftReply(reply: RouterReply): boolean {
  if (!reply.ok) return NO_SHIFT.test(reply.error.message);
  const body = recordOf(reply.data);
  if (String(body.code ?? body.responseCode ?? '0') !== '0') return NO_SHIFT.test(String(body.message ?? ''));
  const { shiftExist, uuid } = recordOf(body.shift);
  return !shiftExist && !uuid && !body.data && !body.summary;
}

export function createActiveShift({ elapsed, sleep }: ActiveShiftDeps): ActiveShift {
  let writes = 0;
  let openedAt = -Infinity;
  return Object.freeze<ActiveShift>({
    noteWrite(handler) {
      const isOpened = handler === 'shiftCreate';
      if (!isOpened && handler !== 'shiftClose') return;
      writes += 1;
      openedAt = isOpened ? elapsed() : -Infinity;
    },
    async ask(send) {
      const writesBefore = writes;
      const reply = await send();
      if (writes !== writesBefore) return { reply: await send(), source: 'ipc+reask-after-write' };
      if (reply.ok && isRecord(reply.data) && reply.data.desktopServerSilent === true) {
        await sleep(SILENT_REASK_DELAY_MS); // after a wrong "none", the cashier opens a second shift, and the server refuses its bills
        return { reply: await send(), source: 'ipc+reask-silent' };
      }
      if (!noActiveShiftReply(reply) || elapsed() - openedAt >= NO_SHIFT_REASK_WINDOW_MS) return { reply, source: 'ipc' };
      await sleep(NO_SHIFT_REASK_DELAY_MS);
      return { reply: await send(), source: 'ipc+reask-no-shift' };
    },
  });
}
