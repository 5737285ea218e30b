// A shop asks the seller to call. One request at a time: the next is taken when somebody has called, or has closed it.

import { utcStamp } from '../../../src/rules/values.ts';
import type { Business } from '../../state/records.ts';
import { textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';

const ASK = ['ACCESS_BACK_OFFICE'] as const;
const PATH = '/v1/Support/CallBack';
const BEST_TIMES = ['anytime', 'morning', 'afternoon', 'evening'];
const TOPICS = ['billing', 'plan', 'printer', 'onlineOrders', 'items', 'reports', 'other'];
const DIGITS = { min: 6, max: 15 };
const NAME = { min: 2, max: 60 }; // characters
const NOTE_MAX = 300;

const isWithin = (count: number, { min, max }: typeof DIGITS) => count >= min && count <= max;

function answer({ callBack }: Business) {
  if (!callBack) return success({ data: { request: null } });
  const { status, bestTime, createdAt, handledAt } = callBack;
  const handledUtc = handledAt === null ? null : utcStamp(handledAt);
  return success({ data: { request: { status, bestTime, createdUtc: utcStamp(createdAt), handledUtc } } });
}

export const callBackCalls = (): Endpoint[] => [
  { method: 'GET', pattern: PATH, needs: ASK, run: ({ business }) => answer(business) },
  {
    method: 'POST',
    pattern: PATH,
    needs: ASK,
    run({ business, body, at }) {
      if (business.callBack?.status === 'new') return refuse('We already have your request.', { reason: 'tooMany' });
      const [name, phone, note] = [textOf(body.name), textOf(body.phone), textOf(body.note)];
      const digits = phone.match(/\p{Nd}/gu)?.length ?? 0; // any script's digits count, because people use their own
      if (!isWithin(name.length, NAME) || !isWithin(digits, DIGITS) || note.length > NOTE_MAX) {
        return refuse('Please check your name and phone number.', { reason: 'invalidInput' });
      }
      const bestTime = BEST_TIMES.find((time) => time === body.bestTime) ?? 'anytime';
      const topic = TOPICS.find((one) => one === body.topic) ?? 'other';
      business.callBack = { name, phone, bestTime, topic, note, createdAt: at, status: 'new', handledAt: null };
      return answer(business);
    },
  },
];
