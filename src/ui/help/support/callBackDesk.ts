// The state of the shop's last request for a call, and whether a new one is possible. The server allows one request at a time, so the form
// stays closed until the state of the last one is known.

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
  /** Called when a request was sent, with the status from the server. */
  sent(status: CallBackStatus): void;
  /** Called when the server accepts no request at the moment, whatever the form contains. */
  refused(refusal: CallBackRefusal): void;
}

export const mayAskAnew = ({ shows }: CallBackView): boolean => typeof shows === 'object' && shows.kind !== 'new';

export function createCallBackDesk({ getCallBack, mayAsk, isOnline, log }: CallBackDeps): CallBackDesk {
  const { change, view, subscribe } = createView<CallBackView>({ shows: 'loading', isFormOpen: false, notice: null });
  let asked = 0; // rises with every load and every request that was sent, so that a late answer never replaces a newer one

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
