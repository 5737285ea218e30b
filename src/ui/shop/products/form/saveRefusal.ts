// Turns the server's refusal of a product into problems that the form can show at its fields.

import { ApiError } from '../../../base/api/apiError.ts';
import { isThereAlready, refusalOf } from '../../../base/api/refusal.ts';
import type { Said } from '../../../base/said.ts';
import { BARCODE_MISSING, SKU_MISSING } from './productProblems.ts';

export interface SaveRefusal {
  readonly reasons: readonly Said[];
  /** The server's names of the fields. */
  readonly wrong: readonly string[];
  /** The problem that stands under the name field. */
  readonly nameProblem: Said | null;
}

const NAME_TAKEN = /^An item named '(.*)' already exists\.$/s;
const CODES_MISSING = Object.freeze({ barcodeRequired: BARCODE_MISSING, skuRequired: SKU_MISSING });

/** The name that another product has already; null for any other message. */
export const duplicateItemName = (message: string): string | null => NAME_TAKEN.exec(message.trim())?.[1] ?? null;

const codeMissingBy = (error: unknown) =>
  error instanceof ApiError && (error.reason === 'barcodeRequired' || error.reason === 'skuRequired')
    ? CODES_MISSING[error.reason]
    : null;

export function saveRefusalOf(error: unknown): SaveRefusal {
  const name = error instanceof Error ? duplicateItemName(error.message) : null;
  if (name !== null) {
    const taken: Said = { key: 'catalog.duplicateItemName', values: { name } };
    return { reasons: [taken], wrong: ['title'], nameProblem: taken };
  }
  const missing = codeMissingBy(error);
  if (missing) return { reasons: [missing], wrong: [missing.field], nameProblem: null };
  const { words, fields } = refusalOf(error);
  return {
    reasons: [isThereAlready(error) || words === '' ? 'catalog.failedSaveProduct' : { words }],
    wrong: fields,
    nameProblem: null,
  };
}
