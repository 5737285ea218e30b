// The data worker may die after it has stored a record and before it says so. Sent again, the same body is answered with the stored record;
// a cashier who presses the button again would make a new one.

import type { Log } from '../../../contracts/log.ts';
import { WORKER_RESTARTING } from '../../../contracts/requests.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiPath } from './apiClient.ts';
import { ApiError } from './apiError.ts';

type Send = (path: ApiPath, body: object) => Promise<JsonRecord>;

/** For bodies that bring their id along. */
export const storedOnce =
  (send: Send, log: Log, event: string): Send =>
  async (path, body) => {
    try {
      return await send(path, body);
    } catch (error) {
      if (!(error instanceof ApiError) || error.code !== WORKER_RESTARTING) throw error;
      log(event, { path });
      return send(path, body);
    }
  };
