import { afterAll, beforeAll, expect, it } from 'vitest';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { recordOf, recordsOf } from '../../../src/rules/values.ts';
import { type Sandbox, startSandbox } from '../../startSandbox.ts';
import { createBillMaker, createTestTill, type TestTill } from '../../testTill.ts';

const NOW = Date.parse('2026-12-30T18:20:00+05:30');

let sandbox: Sandbox;
let asha: TestTill;

beforeAll(async () => {
  sandbox = await startSandbox({ now: () => NOW, seed: 1 });
  asha = createTestTill(sandbox, 'till-1');
  await asha.signIn();
});
afterAll(() => sandbox.stop());

const ask = async (question: JsonRecord, till = asha) =>
  recordOf((await till.send('POST', '/v1/Assistant/Ask', { locale: 'en', ...question })).body.data);

const salesToday = async () => {
  const { today } = recordOf((await asha.send('GET', '/v1/Dashboard/Summary')).body.data);
  return Number(recordOf(today).netSales);
};

it('the assistant tells the same sales as the dashboard, also right after a new bill', async () => {
  const figure = (amount: number) => `₹${amount.toLocaleString('en-IN', { minimumFractionDigits: 2 })}`;
  const before = await salesToday();
  expect(await ask({ intent: 'TotalSales', period: 'today' })).toMatchObject({
    kind: 'answer',
    big: figure(before),
    period: 'today',
  });
  await asha.send('POST', '/v3/Sales/Order/Create', createBillMaker(NOW)([['tomato', 2]]));
  const after = await salesToday();
  expect(after).toBeGreaterThan(before);
  expect(await ask({ text: 'What did I sell today?' })).toMatchObject({ big: figure(after) });
});

it.each([
  [{ text: 'which items sold most this week' }, { kind: 'answer', title: 'Top items this week' }],
  [
    { questionId: 'CustomersOwe.today', locale: 'ta-IN' },
    { kind: 'answer', lang: 'ta' },
  ],
  [{ text: 'how much coffee did I sell' }, { kind: 'askWhich' }],
  [{ text: 'money' }, { kind: 'didYouMean' }],
  [{ questionId: 'soon.0' }, { kind: 'notAvailable' }],
  [
    { text: 'weather tomorrow', locale: 'fr' },
    { kind: 'notUnderstood', lang: 'en' },
  ],
])('answers %j', async (question, answer) => {
  expect(await ask(question)).toMatchObject(answer);
});

it('the assistant can answer every question that it offers', async () => {
  const catalogue = recordOf((await asha.send('GET', '/v1/Assistant/Questions?locale=ar')).body.data);
  const questions = recordsOf(catalogue.groups).flatMap(({ questions: some }) => recordsOf(some));
  expect(questions).toHaveLength(Number(catalogue.readyCount));
  const { choices } = await ask({ text: 'coffee' });
  const offers = [...recordsOf(catalogue.chips), ...recordsOf(choices), ...questions.map(({ id }) => ({ questionId: id }))];
  const kinds = await Promise.all(offers.map(async (offer) => (await ask(offer)).kind));
  expect(new Set(kinds)).toEqual(new Set(['answer']));
});

it('the assistant refuses figures that the user may not see', async () => {
  const meena = createTestTill(sandbox, 'till-2');
  await meena.signIn('meena@banyan.example');
  expect(await ask({ intent: 'TotalSales' }, meena)).toMatchObject({ kind: 'noPermission', chips: [] });
});

it('a vote is saved only for an answer that the assistant gave', async () => {
  const { answerId } = await ask({ intent: 'TotalSales' });
  const vote = async (body: JsonRecord) => (await asha.send('POST', '/v1/Assistant/Feedback', body)).body.data;
  expect([await vote({ answerId, helpful: true }), await vote({ answerId: 'x', helpful: true })]).toEqual([
    { saved: true },
    { saved: false },
  ]);
});
