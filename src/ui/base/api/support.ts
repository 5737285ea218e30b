// Requests for a call from the seller's support.

import { type JsonRecord, recordOf, text } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export const CALLBACK_BEST_TIMES = Object.freeze(['anytime', 'morning', 'afternoon', 'evening'] as const);
export type BestTime = (typeof CALLBACK_BEST_TIMES)[number];

export interface CallBackRequest {
  readonly name: string;
  readonly phone: string;
  readonly bestTime: BestTime;
  readonly topic: string;
  readonly note: string;
}

export type CallBackStatus =
  | { readonly kind: 'none' }
  /** Nobody has called yet, and a second request would change nothing. */
  | { readonly kind: 'new'; readonly bestTime: BestTime }
  | { readonly kind: 'called' | 'closed'; readonly at: string | null };

export interface SupportCalls {
  /** What became of the shop's last request. */
  getCallBack(): Promise<CallBackStatus>;
  sendCallBackRequest(request: CallBackRequest): Promise<CallBackStatus>;
}

const requestIn = ({ data }: JsonRecord): JsonRecord => recordOf(recordOf(data).request);
const PATH = '/v1/Support/CallBack';

export function readCallBackStatus({ status, bestTime, handledUtc, createdUtc }: JsonRecord): CallBackStatus {
  if (status === 'new') return { kind: 'new', bestTime: CALLBACK_BEST_TIMES.find((time) => time === bestTime) ?? 'anytime' };
  if (status === 'called' || status === 'closed') return { kind: status, at: text(handledUtc) ?? text(createdUtc) };
  return { kind: 'none' };
}

export const createSupportCalls = ({ apiGet, apiPost }: ApiClient): SupportCalls =>
  Object.freeze<SupportCalls>({
    getCallBack: async () => readCallBackStatus(requestIn(await apiGet(PATH))),
    sendCallBackRequest: async (request) => readCallBackStatus({ status: 'new', ...requestIn(await apiPost(PATH, request)) }), // a server may only confirm the request
  });
