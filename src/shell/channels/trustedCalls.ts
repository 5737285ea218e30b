// Checks the sender of every call: only the main frame of one of the program's own pages gets an answer.

import type { Messages, Sender } from '../../platform/index.ts';
import { isTrustedSender } from '../checks/pageRequest.ts';

export type Answer = (value: unknown, from: Sender) => unknown;
export type AnswerCalls = (channel: string, answer: Answer) => void;

export const trusted = ({ url, mainFrame }: Sender) => isTrustedSender(url, mainFrame);

export function createTrustedCalls(messages: Pick<Messages, 'call'>): AnswerCalls {
  return (channel, answer) =>
    messages.call(channel, async (value, from) => {
      if (!trusted(from)) throw new Error('Not allowed');
      return answer(value, from);
    });
}
