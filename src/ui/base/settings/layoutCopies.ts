// Older versions stored the layout of receipts and billing screens on one computer only. That computer uploads it once, as soon as the
// server can store it, and keeps its copy until the server has accepted it.

import type { Log } from '../../../contracts/log.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import { BillingLayoutKey } from './businessSettings.ts';
import type { DisplayPreferences } from './displayPreferences.ts';
import {
  isReceiptLayoutOnServer,
  isReceiptLayoutSaved,
  type ReceiptLayout,
  type ReceiptPreferences,
  receiptContentOf,
} from './receiptLayout.ts';

type Save = (record: JsonRecord) => Promise<unknown>;

export interface LayoutCopiesDeps {
  readonly display: Pick<DisplayPreferences, 'hasLocalDisplayPrefs' | 'readLocalDisplayPrefs'>;
  readonly receipt: ReceiptPreferences;
  readonly log: Log;
}

/** Each resolves to true when the server has stored something, so that the settings have to be loaded again. */
export interface LayoutCopies {
  copyReceiptLayoutToServer(settings: Readonly<JsonRecord>, save: Save): Promise<boolean>;
  copyBillingLayoutToServer(settings: Readonly<JsonRecord>, save: Save): Promise<boolean>;
}

/** The receipt settings as the server stores them; the logo is sent separately. */
export function receiptSettingsPayload(settings: Readonly<JsonRecord>, { businessLogo, ...layout }: ReceiptLayout): JsonRecord {
  return {
    ...receiptContentOf(settings),
    extraLinePrintEnd: String(Number(settings['RECEIPT.THERMALPRINTEREXTRAFOOTERLINES']) || 0),
    ...layout,
    termsAndConditions: layout.termsAndConditions.trim(),
  };
}

export function createLayoutCopies({ display, receipt, log }: LayoutCopiesDeps): LayoutCopies {
  const notCopied = (which: string) => (error: unknown) => {
    log('settings.layoutNotCopied', { which, error: String(error) });
    return false;
  };
  const saved = async (save: Save, record: JsonRecord) => {
    await save(record);
    return true;
  };

  return Object.freeze<LayoutCopies>({
    async copyReceiptLayoutToServer(settings, save) {
      if (!receipt.hasLocalReceiptLayout()) return false;
      if (isReceiptLayoutSaved(settings)) {
        receipt.clearLocalReceiptLayout();
        return false;
      }
      if (!isReceiptLayoutOnServer(settings)) return false;
      const layout = receipt.readLocalReceiptLayout();
      const record = receiptSettingsPayload(settings, layout);
      const billLogo =
        layout.businessLogo.startsWith('data:') && !settings['RECEIPT.BILLLOGOWEBURL'] ? layout.businessLogo : null;
      // When the server refuses the logo as too large, the rest is still uploaded.
      const isCopied =
        (billLogo !== null && (await saved(save, { ...record, billLogo }).catch(notCopied('logo')))) ||
        (await saved(save, record).catch(notCopied('receipt')));
      if (isCopied) receipt.clearLocalReceiptLayout();
      return isCopied;
    },

    async copyBillingLayoutToServer(settings, save) {
      const isWanted = String(settings[BillingLayoutKey.IN_DB]) === '1' && String(settings[BillingLayoutKey.SAVED]) === '0';
      if (!isWanted || !display.hasLocalDisplayPrefs()) return false;
      return saved(save, display.readLocalDisplayPrefs()).catch(notCopied('billing'));
    },
  });
}
