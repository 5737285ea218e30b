import { expect, test } from 'vitest';
import { ApiErrorType, WORKER_RESTARTING } from '../../../contracts/requests.ts';
import { ApiError } from '../../base/api/apiError.ts';
import { refusalWords } from './refusalWords.ts';

const refused = (message: string, code: string) => new ApiError(message, ApiErrorType.API_ERROR, { code });
const own = 'customers.failedDelete';

test.each([
  ['in the words of the server', refused('Not now', '-1'), { words: 'Not now' }],
  ['without words', new Error(''), own],
  ['with words that speak of a bill', refused('Look for the bill', WORKER_RESTARTING), own],
])('the screen has a message for a refusal %s', (_, error, words) => {
  expect(refusalWords(error, own)).toEqual(words);
});
