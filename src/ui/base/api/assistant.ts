// Questions about the sales in plain language. Only the server can answer them, from the reports, so nothing is cached here. The
// assistant's own rules read the answers.

import { type JsonRecord, recordOf } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export type AssistantCalls = ReturnType<typeof createAssistantCalls>;

const dataIn = ({ data }: JsonRecord): JsonRecord => recordOf(data);

export const createAssistantCalls = ({ apiGet, apiPost }: Pick<ApiClient, 'apiGet' | 'apiPost'>) =>
  Object.freeze({
    askAssistant: async (question: object) => dataIn(await apiPost('/v1/Assistant/Ask', question)),
    /** False when the server did not store the rating. */
    rateAnswer: async (feedback: { readonly answerId: string; readonly helpful: boolean }) =>
      dataIn(await apiPost('/v1/Assistant/Feedback', feedback)).saved !== false,
    /** The questions that can be asked, written in `locale`. */
    listQuestions: async (locale: string) => dataIn(await apiGet('/v1/Assistant/Questions', { locale })),
  });
