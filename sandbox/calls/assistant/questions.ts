// The questions that can be asked, and the words that identify them. No sentence is parsed: a few key words decide what is meant.

import type { Intent, Period, Words } from './words.ts';

export interface Wish {
  readonly intent: Intent;
  readonly period: Period;
  /** The uuid of a product. */
  readonly param?: string;
}

type Asked = Wish & { readonly intent: keyof Words['questions'] };

const GROUPS: readonly (readonly Asked[])[] = [
  [
    { intent: 'TotalSales', period: 'today' },
    { intent: 'TotalSales', period: 'yesterday' },
    { intent: 'TotalSales', period: 'month' },
    { intent: 'Payments', period: 'today' },
    { intent: 'UpiSales', period: 'today' },
    { intent: 'Refunds', period: 'week' },
  ],
  [
    { intent: 'TopItems', period: 'today' },
    { intent: 'TopItems', period: 'week' },
    { intent: 'LowStock', period: 'today' },
  ],
  [{ intent: 'CustomersOwe', period: 'today' }],
];

const idOf = ({ intent, period }: Wish) => `${intent}.${period}`;
const SOON = 'soon.';

/** Contains only questions for which `isOffered` is true, so that nobody is offered a question that he gets no answer to. */
export function catalogueIn(words: Words, isOffered: (intent: Intent) => boolean) {
  const groups = GROUPS.map((wishes) => wishes.filter(({ intent }) => isOffered(intent)));
  const questionOf = (wish: Asked) => ({ id: idOf(wish), text: words.questions[wish.intent](words.periods[wish.period]) });
  return {
    chips: chipsIn(words, isOffered),
    groups: groups.map((wishes, at) => ({ group: `group${at}`, title: words.groups[at], questions: wishes.map(questionOf) })),
    soon: { questions: words.soon.map((text, at) => ({ id: SOON + at, text })) },
    readyCount: groups.flat().length,
    soonCount: words.soon.length,
  };
}

export interface Chip {
  readonly label: string;
  readonly intent: Intent;
  /** Without a period, the question is about the same period as the one before it. */
  readonly period?: Period;
}

/** The usual questions, shown as buttons. */
export function chipsIn({ chips }: Words, isOffered: (intent: Intent) => boolean): Chip[] {
  const all: Chip[] = [
    { label: chips.sales, intent: 'TotalSales', period: 'today' },
    { label: chips.items, intent: 'TopItems' },
    { label: chips.upi, intent: 'UpiSales', period: 'today' },
    { label: chips.stock, intent: 'LowStock' },
    { label: chips.refunds, intent: 'Refunds', period: 'today' },
    { label: chips.dues, intent: 'CustomersOwe' },
  ];
  return all.filter(({ intent }) => isOffered(intent));
}

export const isSoon = (questionId: string): boolean => questionId.startsWith(SOON);
export const wishOfQuestion = (questionId: string): Wish | undefined => GROUPS.flat().find((wish) => idOf(wish) === questionId);

const PERIODS: readonly (readonly [Period, RegExp])[] = [
  ['yesterday', /yesterday|أمس|நேற்று/],
  ['week', /week|أسبوع|வார/],
  ['month', /month|شهر|மாத/],
];
const INTENTS: readonly (readonly [Intent, RegExp])[] = [
  ['UpiSales', /\bupi\b|\bqr\b/],
  ['Payments', /\bpa(y|id)|دفع|பேமெண்ட்/],
  ['Refunds', /refund|return|مرتجع|ரீஃபண்ட்/],
  ['LowStock', /stock|running (low|out)|مخزون|கையிருப்பு/],
  ['CustomersOwe', /\bow(e|es|ed)\b|credit|مستحق|கடன்|தர வேண்டும்/],
  ['TopItems', /\b(top|best|most)\b|الأكثر|அதிகம்/],
  ['TotalSales', /\b(sales?|sold|sell|total)\b|مبيعات|بعت|விற்/],
];

export const INTENT_NAMES: readonly Intent[] = ['ItemSales', ...INTENTS.map(([intent]) => intent)];

export const periodIn = (text: string): Period => PERIODS.find(([, words]) => words.test(text.toLowerCase()))?.[0] ?? 'today';
export const intentIn = (text: string): Intent | undefined => INTENTS.find(([, words]) => words.test(text.toLowerCase()))?.[0];
/** Whether the text could mean several of the questions. */
export const isVague = (text: string): boolean => /money|cash|مال|பணம்/.test(text.toLowerCase());
