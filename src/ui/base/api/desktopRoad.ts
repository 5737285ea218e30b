// Hands every request of a page to the main process and returns its answer, which may still be a refusal.

import type { DesktopBridge } from '../../../contracts/desktopBridge.ts';
import type { Log } from '../../../contracts/log.ts';
import { ApiErrorType, type DesktopRequest, type RouterReply } from '../../../contracts/requests.ts';
import { ApiError, DESKTOP_ONLY_TEXT, UNEXPECTED } from './apiError.ts';
import type { RequestScheduler } from './requestScheduler.ts';
import { normalizedPath } from './road/requestKinds.ts';

export interface DesktopRoadDeps {
  /** Null outside the desktop application. */
  readonly bridge: () => Pick<DesktopBridge, 'request'> | null;
  readonly scheduler: Pick<RequestScheduler, 'request'>;
  readonly log: Log;
}

export type AskDesktop = (request: DesktopRequest) => Promise<RouterReply>;

export const createDesktopRoad =
  ({ bridge, scheduler, log }: DesktopRoadDeps): AskDesktop =>
  async (request) => {
    if (!bridge()) throw new ApiError(DESKTOP_ONLY_TEXT, ApiErrorType.API_ERROR);
    return scheduler.request(request).catch((error: unknown) => {
      log('api.noAnswer', { method: request.method, path: normalizedPath(request.url), error: String(error) });
      throw new ApiError(UNEXPECTED, ApiErrorType.API_ERROR); // the program is quitting or restarting
    });
  };
