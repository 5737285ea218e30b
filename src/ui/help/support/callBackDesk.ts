// The shop's last request to be called, and the way to a new one. The server allows one at a time, so a new one waits until it is known
// what became of the last.

import type { Log } from '../../../contracts/log.ts';
import { ApiError, isNetworkError } from '../../base/api/apiError.ts';
import type { CallBackStatus, SupportCalls } from '../../base/api/support.ts';
import { createView, type Desk } from '../../base/desk.ts';
import type { CallBackRefusal } from './callBack.ts';

export interface CallBackView {
  readonly shows: 'loading' | 'offline' | 'failed' | 'notSetUp' | CallBackStatus;
  readonly isFormOpen: boolean;
  /** Why the last request was not taken. */
  readonly notice: CallBackRefusal['key'] | null;
}

export interface CallBackDeps {
  readonly getCallBack: SupportCalls['getCallBack'];
  /** Whether this user may ask for a call; nothing is loaded for another. */
  readonly mayAsk: boolean;
  readonly isOnline: () => boolean;
  readonly log: Log;
}

export interface CallBackDesk extends Desk<CallBackView> {
  load(): Promise<void>;
  openForm(): void;
  closeForm(): void;
  /** With what the server says of it. */
  sent(status: CallBackStatus): void;
  /** The server won't take one now, whatever it says. */
  refused(refusal: CallBackRefusal): void;
}

export const mayAskAnew = ({ shows }: CallBackView): boolean => typeof shows === 'object' && shows.kind !== 'new';

export function createCallBackDesk({ getCallBack, mayAsk, isOnline, log }: CallBackDeps): CallBackDesk {
  const { change, view, subscribe } = createView<CallBackView>({ shows: 'loading', isFormOpen: false, notice: null });
  let asked = 0; // rises with every look and every request sent: a late answer never replaces a newer one

  function shownFor(error: unknown): CallBackView['shows'] {
    if (error instanceof ApiError && error.reason === 'notSetUp') return 'notSetUp';
    log('callBack.notLoaded', { error: String(error) });
    return isNetworkError(error) || !isOnline() ? 'offline' : 'failed';
  }

  async function load(): Promise<void> {
    asked += 1;
    const question = asked;
    change({ shows: 'loading' });
    const shows = await getCallBack().catch(shownFor);
    if (question === asked) change({ shows });
  }

  return Object.freeze<CallBackDesk>({
    view,
    subscribe,
    open() {
      if (mayAsk) void load();
      return () => {
        asked += 1;
      };
    },
    load,
    openForm: () => change({ isFormOpen: true, notice: null }),
    closeForm: () => change({ isFormOpen: false }),
    sent(status) {
      asked += 1;
      change({ isFormOpen: false, notice: null, shows: status });
    },
    refused({ key }) {
      change({ isFormOpen: false, notice: key });
      void load();
    },
  });
}
