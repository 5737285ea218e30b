// Messages of the data worker that no screen has asked for. They never take the keyboard focus from the till during a sale: a
// scan would be lost, and the scanner's Enter would press a button. Only locked data waits for an answer.

import type { Log } from '../contracts/log.ts';
import type { RpcClient } from '../core/rpc.ts';
import { SessionRpcType } from '../core/session/sessionProtocol.ts';
import type { PageWindow, Notices as SystemNotices } from '../platform/index.ts';
import { isRecord, type JsonRecord } from '../rules/values.ts';
import { APP_DIALOG_TITLE, type AppDialogs } from './appDialogs.ts';

export interface NoticesDeps {
  readonly dialogs: AppDialogs;
  readonly system: Pick<SystemNotices, 'notify'>;
  readonly appWindow: () => PageWindow | null;
  readonly call: RpcClient['call'];
  readonly log: Log;
}

export interface Notices {
  diskNotice(event: JsonRecord): void;
  cashierNotice(event: JsonRecord): void;
  /** Called with each sync status; shows the warning once until the clock is right again. */
  clockNotice(isWrong: boolean): void;
  onAccountLocked(event: JsonRecord): Promise<void>;
}

const CLOCK_WRONG =
  "This computer's date or time is wrong, so bills are booked on the wrong day. Set the date, the time and the time zone right.";
const TEXT_LENGTH = 300; // characters of a worker's text
const QUESTION_LENGTH = 600;
const PATH_LENGTH = 1_024;

const shortTextOf = (value: unknown, most = TEXT_LENGTH) => (typeof value === 'string' ? value.slice(0, most) : '');
const textOrNull = (value: unknown) => (typeof value === 'string' ? value : null);

export function createNotices({ dialogs, system, appWindow, call, log }: NoticesDeps): Notices {
  let diskLevelShown: string | null = null;
  let isClockTold = false;

  return Object.freeze<Notices>({
    diskNotice({ level, freeBytes, text }) {
      if (typeof level !== 'string' || level === diskLevelShown) return;
      diskLevelShown = level;
      log('disk', { level, freeBytes: typeof freeBytes === 'number' ? freeBytes : null });
      const message = shortTextOf(text);
      if (message !== '') dialogs.box(null, { type: 'warning', message, buttons: ['OK'] }).catch(() => {}); // logged above
    },

    clockNotice(isWrong) {
      if (isWrong && !isClockTold) {
        log('clock-wrong');
        dialogs.box(null, { type: 'warning', message: CLOCK_WRONG, buttons: ['OK'] }).catch(() => {}); // logged above
      }
      isClockTold = isWrong;
    },

    cashierNotice({ type, text, entityUuid }) {
      log('notice', { type: textOrNull(type), entityUuid: textOrNull(entityUuid) });
      const body = shortTextOf(text);
      if (body !== '') system.notify(APP_DIALOG_TITLE, body).catch(() => {}); // the list of sync problems says it too
    },

    async onAccountLocked({ accountId, message, keptAs }) {
      const ask = (question: { message: string; detail: string; buttons: string[] }) =>
        dialogs.box(appWindow(), { type: 'warning', defaultId: 0, cancelId: 0, ...question });
      const fresh = await ask({
        message: 'Local data locked',
        detail: shortTextOf(message, QUESTION_LENGTH),
        buttons: ['Keep locked', 'Start a fresh local copy'],
      });
      if (fresh !== 1) return;
      const sure = await ask({
        message: 'Start a fresh local copy?',
        detail: `The locked copy is kept on this computer and is never deleted. Sign in again after this.\n\n${shortTextOf(keptAs, PATH_LENGTH)}`,
        buttons: ['Cancel', 'Start fresh'],
      });
      if (sure !== 1) return;
      const reply = await call(SessionRpcType.StartFresh, { accountId, confirmed: true }).catch(() => null);
      if (isRecord(reply) && reply.ok === true) return;
      await dialogs.error(appWindow(), 'The app could not create a new local copy. Nothing was deleted.');
    },
  });
}
