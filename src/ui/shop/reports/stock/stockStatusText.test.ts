import { expect, test } from 'vitest';
import { textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { Translate } from '../../../locales/translate.ts';
import { stockStatusText } from './stockStatusText.ts';

const t: Translate = (key: string) => key;

test.each([
  ['Out of Stock', 'catalog.outOfStock'],
  ['  LOW   stock ', 'catalog.lowStock'],
  ['In Stock', 'catalog.inStock'],
  ['Ordered on Monday', 'Ordered on Monday'],
  ['  ', ''],
  [null, ''],
])('the status %o is shown as %o', (description, shown) =>
  expect(stockStatusText(t, textsIn({ description }, 'description').description)).toBe(shown),
);
