// Some features are used in few shops, or rarely. Their English texts stand beside the dictionary, in `features`, and load with the
// screens that need them; a translation holds them with all others.

import type { TextTree } from './deepMerge.ts';
import type { TextValues } from './fillText.ts';
import type { KeysOf } from './textKeys.ts';
import { type Translate, textAt } from './translate.ts';

/** One of them, for a desk that names it and a page that says it. */
export interface FeatureSaid {
  readonly key: string;
  readonly values?: TextValues | undefined;
  readonly english: string;
}

export const featureSaid =
  <Texts extends TextTree>(section: string, english: Texts) =>
  (key: KeysOf<Texts>, values?: TextValues): FeatureSaid => ({
    key: `${section}.${key}`,
    values,
    english: textAt(english, key) ?? '',
  });

/** Finds the texts of one feature by their keys within its section. */
export const featureText =
  <Texts extends TextTree>(section: string, english: Texts) =>
  (t: Translate, key: KeysOf<Texts>, values?: TextValues): string =>
    t(`${section}.${key}`, values, textAt(english, key));
