// Why the server didn't take a product, put so that the fields can show it.

import { ApiError } from '../../../base/api/apiError.ts';
import { isThereAlready, refusalOf } from '../../../base/api/refusal.ts';
import type { Said } from '../../../base/said.ts';
import { BARCODE_MISSING, SKU_MISSING } from './productProblems.ts';

export interface SaveRefusal {
  readonly reasons: readonly Said[];
  /** As the server calls them. */
  readonly wrong: readonly string[];
  /** What stands under the name itself. */
  readonly nameProblem: Said | null;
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
