// Answers questions about the sales. A few kinds of question are answered from the stored bills; to any other the assistant
// replies with some that it can answer.

import type { JsonRecord } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { idOf, textOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { success } from '../replies.ts';
import { figuresFor, mayAsk, takesUpi } from './answers.ts';
import {
  catalogueIn,
  chipsIn,
  INTENT_NAMES,
  intentIn,
  isSoon,
  isVague,
  periodIn,
  type Wish,
  wishOfQuestion,
} from './questions.ts';
import { type Intent, type Period, type Words, wordsIn } from './words.ts';

const ANSWER = 'answer';
const LONGEST = 200; // characters of a question
const MOST_CHOICES = 5;
const SHORTEST_NAME = 3; // characters of a product's name, so that "of" and "a" match none
const PERIODS: readonly string[] = ['today', 'yesterday', 'week', 'month'] satisfies Period[];
const isPeriod = (word: string): word is Period => PERIODS.includes(word);

const wordsOf = (written: string) => written.toLowerCase().split(/[^\p{L}\p{M}\p{N}]+/u);

/** The products that share the most words with the question, in the singular or the plural. */
function productsIn(cloud: Cloud, { businessId }: Business, question: string) {
  const asked = wordsOf(question).filter(({ length }) => length >= SHORTEST_NAME);
  const shared = cloud.tables.product.all(businessId).map((product) => {
    const name = wordsOf(product.fields.title);
    return { product, count: asked.filter((word) => name.includes(word) || name.includes(word.replace(/s$/, ''))).length };
  });
  const most = Math.max(1, ...shared.map(({ count }) => count));
  return shared.filter(({ count }) => count === most).map(({ product }) => product);
}

/** What the user wants to know, or the reply when no figures can be given. */
type Understood = { readonly wish: Wish } | { readonly reply: JsonRecord };

export function assistantCalls(cloud: Cloud): Endpoint[] {
  const offeredTo = (call: Call) => (intent: Intent) =>
    mayAsk(cloud, call, intent) && (intent !== 'UpiSales' || takesUpi(cloud, call.business));

  const answerTo = (call: Call, wish: Wish, lang: string, words: Words): JsonRecord => {
    const chips = chipsIn(words, offeredTo(call));
    if (!mayAsk(cloud, call, wish.intent)) return { kind: 'noPermission', displayText: words.noRight, chips };
    const figures = figuresFor(cloud, call, wish, lang, words);
    if (!figures) return { kind: 'notAvailable', displayText: words.noUpi, chips };
    const { title, big, sub, rows = [] } = figures;
    const told = [big, sub, ...rows.map(({ label, value }) => `${label} ${value}`)].filter(Boolean).join(', ');
    const displayText = words.spoken(title, told);
    const answerId = String(cloud.nextId(ANSWER));
    return { kind: 'answer', answerId, period: wish.period, ...figures, displayText, speakText: displayText };
  };

  const understand = (call: Call, words: Words): Understood => {
    const { body, business } = call;
    const chips = chipsIn(words, offeredTo(call));
    const intent = INTENT_NAMES.find((name) => name === body.intent);
    if (intent) {
      const period = textOf(body.period);
      return { wish: { intent, period: isPeriod(period) ? period : 'today', param: textOf(body.param) } };
    }
    const questionId = textOf(body.questionId);
    if (isSoon(questionId)) return { reply: { kind: 'notAvailable', displayText: words.notYet, chips } };
    const prepared = wishOfQuestion(questionId);
    if (prepared) return { wish: prepared };

    const question = textOf(body.text);
    if (question.length > LONGEST) return { reply: { kind: 'tooLong', displayText: words.notUnderstood } };
    const period = periodIn(question);
    const named = productsIn(cloud, business, question).map(({ uuid, fields }) => ({ param: uuid, label: fields.title }));
    if (named.length > 1) {
      const choices = named.slice(0, MOST_CHOICES).map((product) => ({ ...product, intent: 'ItemSales', period }));
      return { reply: { kind: 'askWhich', displayText: words.which, choices } };
    }
    if (named[0]) return { wish: { intent: 'ItemSales', period, param: named[0].param } };
    const meant = intentIn(question);
    if (meant) return { wish: { intent: meant, period } };
    if (isVague(question)) return { reply: { kind: 'didYouMean', displayText: words.meant, choices: chips } };
    return { reply: { kind: 'notUnderstood', displayText: words.notUnderstood, chips } };
  };

  return [
    {
      method: 'GET',
      pattern: '/v1/Assistant/Questions',
      run: (call) => success({ data: catalogueIn(wordsIn(call.query.get('locale') ?? '').words, offeredTo(call)) }),
    },
    {
      method: 'POST',
      pattern: '/v1/Assistant/Ask',
      run(call) {
        const { lang, words } = wordsIn(textOf(call.body.locale));
        const understood = understand(call, words);
        const reply = 'wish' in understood ? answerTo(call, understood.wish, lang, words) : understood.reply;
        return success({ data: { lang, ...reply } });
      },
    },
    {
      method: 'POST',
      pattern: '/v1/Assistant/Feedback',
      run({ body }) {
        const isKnown = idOf(body.answerId) > 0 && idOf(body.answerId) <= (cloud.lastIds.get(ANSWER) ?? 0);
        return success({ data: { saved: isKnown && typeof body.helpful === 'boolean' } });
      },
    },
  ];
}
