// How this computer prints its receipts, and the margins and line spacing that all receipts of the business have. Settings of this computer
// are stored at once; the spacing is tried in the preview first and has a button of its own.

import type { ReceiptChanges } from '../../../../base/api/businessSettings.ts';
import { createView } from '../../../../base/desk.ts';
import { failedWith, type Outcome, SAVED } from '../../../../base/outcome/outcome.ts';
import type { ReceiptSettings } from '../../../../base/settings/receiptLayout.ts';
import type { Shop } from '../../../../base/shop.ts';

export const MARGINS = Object.freeze(['paddingTop', 'paddingBottom', 'paddingLeft', 'paddingRight'] as const);
export type Margin = (typeof MARGINS)[number];
export const WIDEST_MARGIN = 20; // mm

export interface CounterPrinting
  extends Pick<ReceiptSettings, 'templateId' | 'receiptWidth' | 'autoPrint' | 'autoPrintShiftClose' | 'numberOfCopies'> {
  readonly endLines: number;
}

export interface PrintersView {
  /** Includes the spacing that is being tried. */
  readonly settings: ReceiptSettings;
  readonly endLines: number;
  /** As typed into their fields. */
  readonly margins: Readonly<Record<Margin, string>>;
  readonly isSpacingChanged: boolean;
  readonly isSaving: boolean;
  /** Why the spacing was not saved. */
  readonly problem: Outcome['text'] | null;
  readonly outcome: Outcome | null;
}

export type PrintersDeps = Pick<Shop, 'receipt' | 'display'> & { readonly calls: Pick<Shop['calls'], 'settings'> };

const SPACING = [...MARGINS, 'lineSpacing'] as const;

const NOT_KEPT: Outcome = { isSaved: false, text: 'settingsScreens.saveFailed' };

const millimetresOf = (typed: string): number => Math.min(WIDEST_MARGIN, Math.max(0, Number(typed) || 0));

const marginTexts = (settings: ReceiptSettings): Record<Margin, string> => ({
  paddingTop: String(settings.paddingTop),
  paddingBottom: String(settings.paddingBottom),
  paddingLeft: String(settings.paddingLeft),
  paddingRight: String(settings.paddingRight),
});

export function createPrintersDesk({ receipt, display, calls }: PrintersDeps) {
  let kept = receipt.readReceiptSettings();
  const tried: Partial<Record<(typeof SPACING)[number], number>> = {};
  const { change, ...shown } = createView<PrintersView>({
    settings: kept,
    endLines: display.getExtraEndLines(),
    margins: marginTexts(kept),
    isSpacingChanged: false,
    isSaving: false,
    problem: null,
    outcome: null,
  });

  const changedSpacing = (): ReceiptChanges => {
    const changed = SPACING.filter((name) => tried[name] !== undefined && tried[name] !== kept[name]);
    return Object.fromEntries(changed.map((name) => [name, tried[name]]));
  };

  function show(): void {
    kept = receipt.readReceiptSettings();
    change({
      settings: { ...kept, ...tried },
      endLines: display.getExtraEndLines(),
      isSpacingChanged: Object.keys(changedSpacing()).length > 0,
    });
  }

  /** Shows the stored settings; the margin fields keep what somebody is typing there. */
  function settle(): void {
    show();
    if (Object.keys(tried).length === 0) change({ margins: marginTexts(kept) });
  }

  return Object.freeze({
    ...shown,
    open() {
      void calls.settings.businessSettingsWithin().then(settle);
      return () => undefined;
    },
    /** Stored at once, and for this computer alone. */
    set(choice: Partial<CounterPrinting>): void {
      const { templateId, endLines, ...options } = choice;
      if (templateId !== undefined) receipt.setReceiptTemplateId(templateId);
      if (endLines !== undefined) display.setExtraEndLines(endLines);
      if (Object.keys(options).length > 0) {
        const { autoPrint, numberOfCopies, receiptWidth } = kept;
        receipt.saveReceiptPrintOptions({ autoPrint, numberOfCopies, receiptWidth, ...options });
      }
      show();
      const { settings, ...view } = shown.view();
      const now = { ...settings, endLines: view.endLines };
      const isKept = JSON.stringify({ ...now, ...choice }) === JSON.stringify(now); // nothing is stored when the storage is full
      change({ outcome: { ...(isKept ? SAVED : NOT_KEPT) } });
    },
    typeMargin(name: Margin, text: string): void {
      tried[name] = millimetresOf(text);
      change({ margins: { ...shown.view().margins, [name]: text } });
      show();
    },
    /** Called when a margin field is left, which then shows the value in use. */
    settleMargins: () => change({ margins: marginTexts(shown.view().settings) }),
    tryLineSpacing(lineSpacing: number): void {
      tried.lineSpacing = lineSpacing;
      show();
    },
    async saveSpacing(): Promise<void> {
      const changes = changedSpacing();
      if (shown.view().isSaving || Object.keys(changes).length === 0) return;
      change({ isSaving: true, problem: null });
      try {
        await calls.settings.editReceiptSettings(changes);
        for (const name of SPACING) if (tried[name] === changes[name]) delete tried[name];
        settle();
        change({ outcome: { ...SAVED } });
      } catch (error) {
        change({ problem: failedWith(error, 'receipt.failedSave').text });
      } finally {
        change({ isSaving: false });
      }
    },
    /** Reports a test print that failed. */
    refuse: (text: Outcome['text']) => change({ outcome: { isSaved: false, text } }),
  });
}

export type PrintersDesk = ReturnType<typeof createPrintersDesk>;
