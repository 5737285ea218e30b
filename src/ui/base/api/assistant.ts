// Questions about the sales, in words. The server answers them from the reports, and nobody else can: nothing here is kept.

import type { ApiClient } from './apiClient.ts';

export type AssistantCalls = ReturnType<typeof createAssistantCalls>;

export const createAssistantCalls = ({ apiGet, apiPost }: Pick<ApiClient, 'apiGet' | 'apiPost'>) =>
  Object.freeze({
    askAssistant: (question: object) => apiPost('/v1/Assistant/Ask', question),
    rateAnswer: (feedback: object) => apiPost('/v1/Assistant/Feedback', feedback),
    /** What can be asked, written in `locale`. */
    listQuestions: (locale: string) => apiGet('/v1/Assistant/Questions', { locale }),
  });
