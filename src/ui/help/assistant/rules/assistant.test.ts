import { expect, test } from 'vitest';
import { buildAssistantAnswer } from './answerView.ts';
import { type AskInput, buildAssistantRequest, clampQuestion, withChannel } from './askRequest.ts';
import { type FeedbackState, nextFeedback } from './feedback.ts';
import { buildQuestionCatalogue } from './questionCatalogue.ts';

const EMOJI = '👇'; // two UTF-16 units
const CHIP = { intent: 'TotalSales' };

test('a question is cut to 200 characters without splitting an emoji', () => {
  expect(clampQuestion(` ${'a'.repeat(250)}`)).toHaveLength(200);
  expect(clampQuestion(`${'a'.repeat(199)}${EMOJI}`)).toBe('a'.repeat(199));
  expect(clampQuestion(`${'a'.repeat(198)}${EMOJI}`)).toHaveLength(200);
});

test.each<readonly [AskInput, object | null]>([
  [
    { type: 'text', text: ' sales? ', voiceLang: 'ta' },
    { locale: 'en', text: 'sales?', detectedLang: 'ta' },
  ],
  [{ type: 'text', text: '  ' }, null],
  [
    { type: 'question', questionId: 'q1' },
    { locale: 'en', questionId: 'q1' },
  ],
  [{ type: 'question', questionId: ' ' }, null],
  [
    { type: 'chip', chip: CHIP },
    { locale: 'en', ...CHIP, period: 'yesterday' },
  ],
  [
    { type: 'chip', chip: { ...CHIP, period: 'today' } },
    { locale: 'en', ...CHIP, period: 'today' },
  ],
  [
    { type: 'choice', choice: { ...CHIP, param: 'milk' }, replyLang: 'HI' },
    { locale: 'hi', ...CHIP, param: 'milk' },
  ],
  [{ type: 'choice', choice: { intent: '' } }, null],
])('the input %j becomes the right request', (input, request) => {
  expect(buildAssistantRequest(input, { locale: ' EN ', lastPeriod: 'yesterday' })).toEqual(request);
});

test('a request names its channel, and tells when the question was spoken', () => {
  expect(withChannel({ locale: 'en' }, { voice: true })).toEqual({ locale: 'en', channel: 'web', voice: true });
  expect([withChannel({ locale: 'en' }), withChannel(null)]).toEqual([{ locale: 'en', channel: 'web' }, null]);
});

const OFFERS = [{ label: 'Sales', intent: 'TotalSales' }, { label: 'No way' }, { intent: 'NoName' }];

test.each([
  [
    {
      kind: 'answer',
      title: 'Sales',
      big: 48,
      displayText: 'You sold 48.',
      rows: [{ label: 'Tea', value: 4 }, {}],
      period: 'today',
      answerId: 'a1',
    },
    {
      layout: 'answer',
      big: '48',
      rows: [{ label: 'Tea', value: '4' }],
      speakText: 'You sold 48.',
      canSpeak: true,
      period: 'today',
      answerId: 'a1',
    },
  ],
  [
    { kind: 'askWhich', displayText: 'Which?', choices: OFFERS },
    { layout: 'choices', choices: [OFFERS[0]], canSpeak: false },
  ],
  [
    { kind: 'notUnderstood', chips: OFFERS, period: 'today' },
    { layout: 'message', chips: [OFFERS[0]], isMiss: true, period: null },
  ],
  [
    { kind: 'hidden', big: 'secret' },
    { lock: true, big: '', isMiss: false },
  ],
  [
    { kind: 'offline', displayText: 'x' },
    { layout: 'message', text: '', textKey: 'assistant.offline' },
  ],
  [
    { displayText: 'Broken', answerId: 'a1' },
    { kind: 'error', layout: 'message', text: 'Broken', answerId: null },
  ],
  [{}, { kind: 'error', text: '' }],
])('the reply %j is turned into an answer to show', (reply, view) => {
  expect(buildAssistantAnswer(reply)).toMatchObject(view);
});

test('the same vote is sent once, and a changed or failed one again', () => {
  let state: FeedbackState = { vote: null, state: 'none' };
  const sent = (['up', 'up', 'down'] as const).map((vote) => {
    const { send, ...next } = nextFeedback(state, vote);
    state = next;
    return send;
  });
  expect(sent).toEqual([true, false, true]);
  expect(nextFeedback({ vote: 'up', state: 'failed' }, 'up').send).toBe(true);
});

test('the list of questions leaves out incomplete ones, and has nine suggestions at most', () => {
  const questions = [{ id: 'q1', text: 'Sales today?' }, { id: 'q2' }];
  const catalogue = buildQuestionCatalogue({
    chips: Array.from({ length: 12 }, () => OFFERS[0]),
    groups: [
      { group: 'sales', questions },
      { group: 'empty', questions: [{ id: 'q3' }] },
    ],
    soon: { title: 'Soon', questions },
    soonCount: 7,
  });
  expect(catalogue).toMatchObject({
    groups: [{ group: 'sales', title: 'sales', questions: [questions[0]] }],
    readyCount: 1,
    soonCount: 7,
  });
  expect(catalogue.chips).toHaveLength(9);
  expect(buildQuestionCatalogue({})).toMatchObject({ chips: [], groups: [], readyCount: 0 });
});
