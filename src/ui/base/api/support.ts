// The seller's own people, whom a shop can ask to call.

import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export interface CallBackRequest {
  readonly name: string;
  readonly phone: string;
  readonly bestTime: string;
  readonly topic: string;
  readonly note: string;
}

export interface SupportCalls {
  /** The last one of the shop; null before the first. */
  getCallBack(): Promise<JsonRecord | null>;
  /** As the server took it down; null when it doesn't say. */
  sendCallBackRequest(request: CallBackRequest): Promise<JsonRecord | null>;
}

const requestIn = ({ data }: JsonRecord) => (isRecord(data) && isRecord(data.request) ? data.request : null);
const PATH = '/v1/Support/CallBack';

export const createSupportCalls = ({ apiGet, apiPost }: ApiClient): SupportCalls =>
  Object.freeze<SupportCalls>({
    getCallBack: async () => requestIn(await apiGet(PATH)),
    sendCallBackRequest: async (request) => requestIn(await apiPost(PATH, request)),
  });
