// What became of the rows of a menu that were sent to be added.

import { isRecord, numberOf, recordsOf, textOf } from '../../values.ts';

export interface RefusedRow {
  readonly name: string;
  readonly reason: 'barcodeRequired' | 'skuRequired';
}

export interface AddedMenu {
  readonly added: number;
  readonly categoriesAdded: number;
  /** Already in the menu, or faulty. */
  readonly skipped: number;
  /** In the server's words: `"Tea": Already in your menu`. */
  readonly errors: readonly string[];
  /** The shop asks every item for a code that these don't have. */
  readonly codeRefused: readonly RefusedRow[];
}

const isCodeReason = (reason: unknown): reason is RefusedRow['reason'] =>
  reason === 'barcodeRequired' || reason === 'skuRequired';

export function readAddedMenu(answer: unknown): AddedMenu {
  const { added, categoriesAdded, skipped, errors, codeRefused } = isRecord(answer) ? answer : {};
  const refused = recordsOf(codeRefused).flatMap(({ name, reason }) =>
    isCodeReason(reason) ? [{ name: textOf(name), reason }] : [],
  );
  const isToldAlready = (error: string) => /required/i.test(error) && refused.some(({ name }) => error.startsWith(`"${name}":`)); // one item, one line
  return {
    added: numberOf(added),
    categoriesAdded: numberOf(categoriesAdded),
    skipped: numberOf(skipped),
    errors: (Array.isArray(errors) ? errors : []).map(String).filter((error) => !isToldAlready(error)),
    codeRefused: refused,
  };
}
