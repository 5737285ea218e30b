// Edits the text before the number of every invoice. The server continues its numbering, whatever the text.

import { INVOICE_PREFIX_KEY, isValidInvoicePrefix, NEXT_INVOICE_SEQ_KEY } from '../../../rules/shop/receipts/invoiceNumbering.ts';
import { createView } from '../../base/desk.ts';
import { failedWith, type Outcome, SAVED } from '../../base/outcome/outcome.ts';
import type { Said } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';

export interface PrefixView {
  readonly typed: string;
  readonly saved: string;
  /** The next number, as the server sent it; empty when it did not. */
  readonly nextSequence: string;
  readonly isSaving: boolean;
  readonly problem: Said | null;
  readonly outcome: Outcome | null;
}

export type PrefixDeps = Pick<Shop, 'settings'> & { readonly calls: Pick<Shop['calls'], 'settings'> };

export function createPrefixDesk({ settings, calls }: PrefixDeps) {
  const setting = (name: string) => String(settings.readBusinessSetting(name, '')).trim();
  const saved = setting(INVOICE_PREFIX_KEY);
  const { change, ...shown } = createView<PrefixView>({
    typed: saved,
    saved,
    nextSequence: setting(NEXT_INVOICE_SEQ_KEY),
    isSaving: false,
    problem: null,
    outcome: null,
  });

  return Object.freeze({
    ...shown,
    type: (typed: string) => change({ typed, problem: null }),
    async save(): Promise<void> {
      const { typed, isSaving } = shown.view();
      const prefix = typed.trim();
      if (isSaving) return;
      if (!isValidInvoicePrefix(prefix)) return change({ problem: 'settings.receiptIdPrefixInvalid' });
      if (prefix === shown.view().saved) return change({ typed: prefix });
      change({ isSaving: true, problem: null });
      try {
        await calls.settings.editInvoicePrefix(prefix);
        const now = shown.view().typed; // somebody may have typed on
        change({ typed: now === typed ? prefix : now, saved: prefix, nextSequence: setting(NEXT_INVOICE_SEQ_KEY) });
        change({ outcome: { ...SAVED } });
      } catch (error) {
        change({ problem: failedWith(error, 'settings.failedUpdateReceipt').text });
      }
      change({ isSaving: false });
    },
  });
}
