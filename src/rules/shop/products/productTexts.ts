// The texts beside a product's title: its name in the shop's own language, and its taxes.

import { PERCENT_DECIMALS, roundMoney } from '../../rounding.ts';
import { TAX_INCLUDED } from '../billing/linePricing.ts';
import type { Tax } from './optionRecords.ts';
import type { Product } from './productRecord.ts';

export interface TaxChip {
  readonly name: string;
  /** "5%"; empty when the tax's name contains the rate already. */
  readonly rate: string;
  readonly included: boolean;
}

const PERCENTAGES = /(\d+(?:[.,]\d+)?)\s*%/g;
const SAME_RATE = 0.005;

/** The name in the shop's own language; empty when it equals the title. */
export const shownLocalName = ({ localName, title }: Pick<Product, 'localName' | 'title'>): string =>
  localName === title ? '' : localName;

const names = (name: string, rate: number) =>
  [...name.matchAll(PERCENTAGES)].some(([, written = '']) => Math.abs(Number(written.replace(',', '.')) - rate) <= SAME_RATE);

export const taxChips = (taxes: readonly Pick<Tax, 'name' | 'type' | 'percentage'>[]): readonly TaxChip[] =>
  taxes
    .filter(({ name, percentage }) => name || percentage)
    .map(({ name, percentage: rate, type }) => ({
      name,
      rate: rate === null || names(name, rate) ? '' : `${roundMoney(rate, PERCENT_DECIMALS)}%`,
      included: type === TAX_INCLUDED,
    }));
