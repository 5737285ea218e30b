// The server's answer to rows of a menu that were sent to be added: how many were added, and which were refused.

import { numberOf, recordOf, recordsOf, textOf } from '../../values.ts';

export interface RefusedRow {
  readonly name: string;
  readonly reason: 'barcodeRequired' | 'skuRequired';
}

const isCodeReason = (reason: unknown): reason is RefusedRow['reason'] =>
  reason === 'barcodeRequired' || reason === 'skuRequired';

export type AddedMenu = Readonly<ReturnType<typeof readAddedMenu>>;
export function readAddedMenu(answer: unknown) {
  const { added, categoriesAdded, skipped, errors, codeRefused } = recordOf(answer);
  const refused = recordsOf(codeRefused).flatMap(({ name, reason }) =>
    isCodeReason(reason) ? [{ name: textOf(name), reason }] : [],
  );
  // Each item is reported only once.
  const isToldAlready = (error: string) => /required/i.test(error) && refused.some(({ name }) => error.startsWith(`"${name}":`));
  return {
    added: numberOf(added),
    categoriesAdded: numberOf(categoriesAdded),
    /** Already in the menu, or faulty. */
    skipped: numberOf(skipped),
    /** In the server's words: `"Tea": Already in your menu`. */
    errors: (Array.isArray(errors) ? errors : []).map(String).filter((error) => !isToldAlready(error)),
    /** Items without the barcode or SKU that the shop requires. */
    codeRefused: refused,
  };
}
