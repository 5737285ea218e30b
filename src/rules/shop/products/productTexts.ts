// What a product is called, and what stands beside its name.

import type { Fields, ProductRecord } from '../../../contracts/records.ts';
import { roundMoney } from '../../rounding.ts';
import { text } from '../../values.ts';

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
export function shownLocalName({ localName, title, name }: ProductRecord): string {
  const local = text(localName) ?? '';
  return local === (text(title) ?? text(name)) ? '' : local;
}

const names = (name: string, rate: number) =>
  [...name.matchAll(PERCENTAGES)].some(([, written = '']) => Math.abs(Number(written.replace(',', '.')) - rate) <= SAME_RATE);

/** `price` is the rate. */
export const taxChips = (taxes: readonly Fields<'name' | 'price' | 'type'>[]): readonly TaxChip[] =>
  taxes
    .filter(({ name, price }) => name || price)
    .map(({ name: given, price, type }) => {
      const name = text(given) ?? '';
      const rate = price == null || price === '' ? Number.NaN : Number(price);
      const isSaid = !Number.isFinite(rate) || names(name, rate);
      return { name, rate: isSaid ? '' : `${roundMoney(rate)}%`, included: Number(type) === INCLUDED };
    });
