import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { type AnswerMessage, createAssistantDesk, type Message } from './assistantDesk.ts';
import { createReadAloud, type SpeechOutput, type Utterance } from './readAloud.ts';

const ASK = '/v1/Assistant/Ask';
const MINUTE_MS = 60_000;

const told = (big: string, more: object = {}) =>
  accepted({ data: { kind: 'answer', answerId: big, lang: 'en', big, displayText: `You sold ${big}.`, ...more } });

/** Opens a chat in which the test answers each question. */
function openTalk({ voices = ['en-IN'] }: { readonly voices?: readonly string[] } = {}) {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const net = {
    isOnline: true,
    feedback: accepted({ data: { saved: true } }),
    questions: accepted({ data: { packName: 'Shop' } }),
  };
  const page = openPageShop({
    answer: ({ url }) => {
      if (url === ASK) return new Promise<RouterReply>((give) => waiting.push(give));
      return url.endsWith('Feedback') ? net.feedback : net.questions;
    },
  });
  const { shop, time, sent } = page;
  const spoken: { readonly words: readonly Utterance[]; readonly ended: (at: number, isSaid: boolean) => void }[] = [];
  const output: SpeechOutput = {
    voices: () => voices.map((lang) => ({ lang, localService: true })),
    onVoices: () => () => undefined,
    say: (words, ended) => void spoken.push({ words, ended }),
    silence: () => undefined,
  };
  const aloud = createReadAloud({ ...shop, output });
  const desk = createAssistantDesk({ ...shop, aloud, isOnline: () => net.isOnline });
  const shown = ({ by, ...rest }: Message) => {
    if (by === 'server') return 'answer' in rest ? rest.answer.big || rest.answer.text || rest.answer.textKey : '';
    return 'text' in rest ? `> ${rest.text}` : 'key' in rest && rest.key;
  };
  return {
    desk,
    aloud,
    net,
    spoken,
    time,
    /** Shows the panel; the returned function closes it. */
    open(lang = 'en') {
      const ends = [desk.open(), aloud.open()];
      desk.turnTo(lang);
      return () => {
        for (const end of ends) end();
      };
    },
    async answer(question: number, reply: RouterReply) {
      await time.advance(0);
      waiting[question]?.(reply);
      await time.advance(0);
    },
    talk: () => desk.view().messages.map(shown),
    answers: () => desk.view().messages.filter((each): each is AnswerMessage => each.by === 'server'),
    asked: () => sent.filter(({ url }) => url === ASK).map(({ data }) => data),
    votes: () => sent.filter(({ url }) => url.endsWith('Feedback')).map(({ data }) => data),
  };
}

test('the assistant greets with today’s sales, and a follow-up question keeps the period of the last answer', async () => {
  const { desk, open, answer, asked, talk } = openTalk();
  open();
  desk.askWords('too early'); // the greeting has no answer yet
  await answer(0, told('10', { period: 'yesterday' }));
  desk.askWords('  ');
  desk.askChip({ label: 'By card', intent: 'Card', period: null, param: null });
  await answer(1, told('4'));
  expect(talk()).toEqual(['assistant.greet', '10', '> By card', '4']);
  expect(asked()).toEqual([
    { locale: 'en', intent: 'TotalSales', period: 'today', channel: 'web', auto: true },
    { locale: 'en', intent: 'Card', period: 'yesterday', channel: 'web' },
  ]);
});

test('the assistant puts an answer under its own question, or drops it after a change of the language', async () => {
  const { desk, open, answer, talk, time } = openTalk();
  const close = open();
  close();
  await time.advance(5 * MINUTE_MS);
  open(); // greets anew, while the first greeting still has no answer
  await answer(1, told('new'));
  await answer(0, told('old'));
  expect(talk()).toEqual(['assistant.greet', 'old', 'assistant.greet', 'new']);

  desk.askWords('sales');
  desk.turnTo('ta');
  await answer(2, told('in English'));
  await answer(3, told('in Tamil'));
  expect(talk()).toEqual(['assistant.greet', 'in Tamil']);
  expect(desk.view().waiting).toEqual([]);
});

test('a chat that is reopened within five minutes does not greet again', async () => {
  const { open, answer, talk, asked, time } = openTalk();
  open()();
  await answer(0, told('10'));
  await time.advance(4 * MINUTE_MS);
  open();
  expect([talk(), asked().length]).toEqual([['assistant.greet', '10'], 1]);
});

test.each([
  ['cut off', offline, 'assistant.offline'],
  ['refused', { ok: false, error: makeApiErrorShape('Too busy.', 'API_ERROR') } as const, 'Too busy.'],
  ['empty', accepted(), ''],
])('the assistant says what went wrong: %s', async (_, reply, words) => {
  const { open, answer, answers } = openTalk();
  open();
  await answer(0, reply);
  const [{ answer: shown } = { answer: undefined }] = answers();
  expect(shown?.textKey ?? shown?.text).toBe(words);
});

test('without a network, the assistant sends no question and says so at once', async () => {
  const { desk, net, open, talk, asked, answers, time } = openTalk();
  net.isOnline = false;
  open();
  expect(talk()).toEqual(['assistant.greet', 'assistant.offline']);
  expect(desk.view()).toMatchObject({ waiting: [], questions: { state: 'failed' } });
  expect([asked(), answers()[0]?.answer.answerId]).toEqual([[], null]);
  net.isOnline = true;
  desk.readQuestions();
  await time.advance(0);
  expect(desk.view().questions).toMatchObject({ state: 'ready', catalogue: { packName: 'Shop' } });
});

test('a vote is sent once, a changed one again, and one that was not saved is cleared', async () => {
  const { desk, net, open, answer, answers, votes, time } = openTalk();
  open();
  await answer(0, told('10'));
  const vote = (way: 'up' | 'down') => void desk.vote(answers()[0]!, way);
  vote('up');
  vote('up');
  await time.advance(0);
  vote('up');
  expect([votes(), answers()[0]?.feedback]).toEqual([[{ answerId: '10', helpful: true }], { vote: 'up', state: 'saved' }]);
  net.feedback = accepted({ data: { saved: false } });
  vote('down');
  await time.advance(0);
  expect([votes().length, answers()[0]?.feedback]).toEqual([2, { vote: null, state: 'failed' }]);
});

test('the assistant reads answers aloud, but no greeting, and nothing once the panel is closed', async () => {
  const { desk, aloud, open, answer, spoken, time } = openTalk();
  aloud.toggle();
  const close = open();
  await answer(0, told('10'));
  desk.askWords('sales');
  await answer(1, told('20'));
  await time.advance(100);
  expect(spoken.map(({ words }) => words.map((each) => each.words))).toEqual([['You sold 20.']]);
  expect(aloud.view().speaking).not.toBeNull();

  desk.askWords('again'); // stops the speech; the late end of the old one must not affect the next
  await answer(2, told('30'));
  spoken[0]?.ended(0, false);
  expect(aloud.view().speaking).not.toBeNull();
  await time.advance(100);
  spoken[1]?.ended(0, true);
  expect(aloud.view().speaking).toBeNull();

  desk.askWords('and now');
  close();
  await answer(3, told('40'));
  await time.advance(100);
  expect(spoken).toHaveLength(2);
});

test('the assistant says once that this computer has no voice for a language', async () => {
  const { desk, aloud, open, answer, talk, spoken, time } = openTalk();
  aloud.toggle();
  open();
  await answer(0, told('10'));
  for (const question of [1, 2]) {
    desk.askWords('விற்பனை');
    await answer(question, told('20', { lang: 'ta' }));
  }
  const silent = () => talk().filter((words) => words === 'assistant.noVoice').length;
  expect([silent(), aloud.canSpeak('ta')]).toEqual([1, false]);

  for (const question of [3, 4]) {
    desk.askWords('sales');
    await answer(question, told('30')); // there is a voice, and it fails
    await time.advance(100);
    spoken.at(-1)?.ended(0, false);
  }
  expect([silent(), spoken.length, aloud.view().speaking]).toEqual([2, 2, null]);
});
