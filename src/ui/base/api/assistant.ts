// Questions about the sales, in words. The server answers them from the reports, and nobody else can: nothing here is kept. What an answer
// holds is known to the assistant's own rules.

import { type JsonRecord, recordOf } from '../../../rules/values.ts';
import type { ApiClient } from './apiClient.ts';

export type AssistantCalls = ReturnType<typeof createAssistantCalls>;

const dataIn = ({ data }: JsonRecord): JsonRecord => recordOf(data);

export const createAssistantCalls = ({ apiGet, apiPost }: Pick<ApiClient, 'apiGet' | 'apiPost'>) =>
  Object.freeze({
    askAssistant: async (question: object) => dataIn(await apiPost('/v1/Assistant/Ask', question)),
    /** False when it was not taken down. */
    rateAnswer: async (feedback: { readonly answerId: string; readonly helpful: boolean }) =>
      dataIn(await apiPost('/v1/Assistant/Feedback', feedback)).saved !== false,
    /** What can be asked, written in `locale`. */
    listQuestions: async (locale: string) => dataIn(await apiGet('/v1/Assistant/Questions', { locale })),
  });
