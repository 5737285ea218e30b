// What a product is called, and what stands beside its name.

import { roundMoney } from '../../rounding.ts';
import type { Product, ProductTax } from './productRecord.ts';

export interface TaxChip {
  readonly name: string;
  /** "5%"; empty when the name says it already. */
  readonly rate: string;
  readonly included: boolean;
}

const INCLUDED = 0;
const PERCENTAGES = /(\d+(?:[.,]\d+)?)\s*%/g;
const SAME_RATE = 0.005;

/** The name in the shop's own language, where it says something new. */
export const shownLocalName = ({ localName, title }: Pick<Product, 'localName' | 'title'>): string =>
  localName === title ? '' : localName;

const names = (name: string, rate: number) =>
  [...name.matchAll(PERCENTAGES)].some(([, written = '']) => Math.abs(Number(written.replace(',', '.')) - rate) <= SAME_RATE);

export const taxChips = (taxes: readonly Omit<ProductTax, 'uuid'>[]): readonly TaxChip[] =>
  taxes
    .filter(({ name, price }) => name || price)
    .map(({ name, price: rate, type }) => ({
      name,
      rate: rate === null || names(name, rate) ? '' : `${roundMoney(rate)}%`,
      included: type === INCLUDED,
    }));
