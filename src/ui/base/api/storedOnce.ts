// The data worker may die after it has stored a record and before it answers. The same body is then sent again and answered with the stored
// record; if the cashier pressed the button again, a second record would be created.

import type { Log } from '../../../contracts/log.ts';
import { WORKER_RESTARTING } from '../../../contracts/requests.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { ApiPath } from './apiClient.ts';
import { ApiError } from './apiError.ts';

type Send = (path: ApiPath, body: object) => Promise<JsonRecord>;

/** For bodies that contain their own id. */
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
