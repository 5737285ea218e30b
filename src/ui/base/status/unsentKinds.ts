// A plain count is enough while only bills wait to be uploaded. When refunds or cash entries wait too, the text names each kind: "3 bills,
// 1 cash entry waiting to upload".

import type { SyncStatusEvent, UnsentKinds } from '../../../contracts/syncStatus.ts';
import { baseLanguage, catalogText, type TextCatalogs } from '../../locales/catalogText.ts';

export type UnsentKind = keyof UnsentKinds;

export type KindsTemplate = 'waitingWhat' | 'alarmWhat' | 'frozenWhat' | 'rejectedWhat';

/** Returns an empty text when only bills wait. */
export type KindsSentence = (snapshot: SyncStatusEvent, language: string | null, template?: KindsTemplate) => string;

/** In the order in which they are read out. */
const KIND_KEYS: readonly (readonly [kind: UnsentKind, one: string, many: string])[] = [
  ['bills', 'kindBillOne', 'kindBills'],
  ['refunds', 'kindRefundOne', 'kindRefunds'],
  ['cash', 'kindCashOne', 'kindCash'],
  ['other', 'kindOtherOne', 'kindOther'],
];

const whole = (count: unknown): number => Math.max(0, Math.floor(Number(count) || 0));

export const wholeKinds = ({ bills, refunds, cash, other }: UnsentKinds): UnsentKinds => ({
  bills: whole(bills),
  refunds: whole(refunds),
  cash: whole(cash),
  other: whole(other),
});

export function createKindsSentence(catalogs: TextCatalogs): KindsSentence {
  return ({ unsentKinds }, language, template = 'waitingWhat') => {
    if (!unsentKinds) return '';
    const kinds = wholeKinds(unsentKinds);
    if (kinds.refunds + kinds.cash + kinds.other === 0) return '';
    const what = KIND_KEYS.filter(([kind]) => kinds[kind] > 0)
      .map(([kind, one, many]) => catalogText(catalogs, language, kinds[kind] === 1 ? one : many, { n: kinds[kind] }))
      .join(baseLanguage(language) === 'ar' ? '، ' : ', ');
    return catalogText(catalogs, language, template, { what });
  };
}
