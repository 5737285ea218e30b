// Why the server didn't take a product, put so that the fields can show it.

import { ApiError } from '../../../base/api/apiError.ts';
import { isThereAlready, refusalOf } from '../../../base/api/refusal.ts';
import type { WrongAnswer } from '../../../base/phone/validatePhone.ts';
import { BARCODE_MISSING, SKU_MISSING } from './productProblems.ts';

/** A text of ours, or the words of whoever refused. */
export type Words = WrongAnswer | string;

export interface SaveRefusal {
  readonly reasons: readonly Words[];
  /** As the server calls them. */
  readonly wrong: readonly string[];
  /** What stands under the name itself. */
  readonly nameProblem: Words | null;
}

const NAME_TAKEN = /^An item named '(.*)' already exists\.$/s;
const CODES_MISSING = Object.freeze({ barcodeRequired: BARCODE_MISSING, skuRequired: SKU_MISSING });

/** The name that another product has; null when something else was said. */
export const duplicateItemName = (message: string): string | null => NAME_TAKEN.exec(message.trim())?.[1] ?? null;

const codeMissingBy = (error: unknown) =>
  error instanceof ApiError && (error.reason === 'barcodeRequired' || error.reason === 'skuRequired')
    ? CODES_MISSING[error.reason]
    : null;

export function saveRefusalOf(error: unknown): SaveRefusal {
  const name = error instanceof Error ? duplicateItemName(error.message) : null;
  if (name !== null) {
    const taken: WrongAnswer = { key: 'catalog.duplicateItemName', values: { name } };
    return { reasons: [taken], wrong: ['title'], nameProblem: taken };
  }
  const missing = codeMissingBy(error);
  if (missing) return { reasons: [missing], wrong: [missing.field], nameProblem: null };
  const { words, fields } = refusalOf(error);
  return {
    reasons: [(!isThereAlready(error) && words) || { key: 'catalog.failedSaveProduct' }],
    wrong: fields,
    nameProblem: null,
  };
}
