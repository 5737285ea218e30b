import { expect, test } from 'vitest';
import type { TaxEntry } from '../billing/linePricing.ts';
import { taxRateLabel } from './taxRateLabel.ts';

const included = (name: string, taxPercentage: number): TaxEntry => ({ name, taxPercentage, approachType: 0 });
const onTop = (name: string, taxPercentage: number): TaxEntry => ({ name, taxPercentage, approachType: 1 });

test.each([
  ['18%', [onTop('CGST', 9), onTop('SGST', 9)]],
  ['18%', [onTop('UTGST 9', 9), onTop('CGST 9', 9)]],
  ['5% incl + 12%', [included('CGST', 2.5), included('SGST', 2.5), onTop('IGST', 12)]],
  ['9% incl + 9%', [included('CGST', 9), onTop('SGST', 9)]],
  ['5% + 10%', [included('VAT', 5), { ...included('Service', 10), enabled: null }, { ...included('Old', 7), enabled: false }]],
  ['', [onTop('Zero', 0)]],
  ['', null],
])('a line’s tax reads %j', (label, taxes) => expect(taxRateLabel(taxes)).toBe(label));
