// Older versions kept the layout of receipts and billing screens on one computer. Once the server can hold it, that computer hands it over,
// one time; until the server has taken it, it stays here.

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

/** Each is true when the server took something over, so that the settings have to be read again. */
export interface LayoutCopies {
  copyReceiptLayoutToServer(settings: Readonly<JsonRecord>, save: Save): Promise<boolean>;
  copyBillingLayoutToServer(settings: Readonly<JsonRecord>, save: Save): Promise<boolean>;
}

/** What the server stores of a receipt's settings; the logo goes by itself. */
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
      // A picture that the server finds too large must not keep the rest here.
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
