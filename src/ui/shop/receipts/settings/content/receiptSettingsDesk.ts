// The settings that hold for every bill of the business. A switch shows at once and is saved in the background; typed texts wait for their
// button. The page shows what was saved last plus all changes on their way, so a change that fails is taken back alone.

import { isNetworkError } from '../../../../base/api/apiError.ts';
import type { ReceiptChanges } from '../../../../base/api/businessSettings.ts';
import { createView } from '../../../../base/desk.ts';
import { failedWith, type Outcome } from '../../../../base/outcome/outcome.ts';
import type { ReceiptSettings } from '../../../../base/settings/receiptLayout.ts';
import type { Shop } from '../../../../base/shop.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

export type TypedText = 'receiptTitle' | 'footer' | 'termsAndConditions';
export type ChosenChanges = Omit<ReceiptChanges, TypedText | 'billLogo'>;

export interface ReceiptSettingsView {
  /**
   * `missing`: this computer has no settings yet and the server can't be reached. Nothing may be changed then, or the defaults would
   * overwrite the shop's own settings.
   */
  readonly state: 'loading' | 'missing' | 'ready';
  /** Includes the texts that are being typed. */
  readonly settings: ReceiptSettings;
  readonly unsavedTexts: readonly TypedText[];
  readonly isSavingTexts: boolean;
  readonly isSavingLogo: boolean;
  readonly outcome: Outcome | null;
}

export type ReceiptSettingsDeps = Pick<Shop, 'settings' | 'receipt'> & { readonly calls: Pick<Shop['calls'], 'settings'> };

const TEXT_FIELDS: readonly TypedText[] = ['receiptTitle', 'footer', 'termsAndConditions'];

interface Words {
  readonly done: TextKey;
  readonly notDone: (error: unknown) => Outcome;
}

const USUAL: Words = {
  done: 'settingsScreens.saved',
  notDone: (error) => failedWith(error, 'settings.failedUpdateReceipt'),
};

const logoNotSaved = (error: unknown): Outcome =>
  isNetworkError(error)
    ? { isSaved: false, text: 'settingsScreens.logoOffline' }
    : failedWith(error, 'settingsScreens.saveFailed');

/** A new logo is not shown before the server has it. */
const withoutLogo = ({ billLogo: _, ...changes }: ReceiptChanges) => changes;

export function createReceiptSettingsDesk({ settings, receipt, calls }: ReceiptSettingsDeps) {
  let saved = receipt.readReceiptSettings();
  let waiting: readonly ReceiptChanges[] = []; // in the order in which they were made
  const typed: Partial<Record<TypedText, string>> = {};
  const { change, ...shown } = createView<ReceiptSettingsView>({
    state: 'loading',
    settings: saved,
    unsavedTexts: [],
    isSavingTexts: false,
    isSavingLogo: false,
    outcome: null,
  });

  const isUnsaved = (name: TypedText) => typed[name] !== undefined && typed[name].trim() !== saved[name].trim();

  const show = () =>
    change({
      settings: Object.assign({}, saved, ...waiting.map(withoutLogo), typed),
      unsavedTexts: TEXT_FIELDS.filter(isUnsaved),
      isSavingTexts: waiting.some((changes) => TEXT_FIELDS.some((name) => name in changes)),
      isSavingLogo: waiting.some(({ billLogo }) => billLogo !== undefined),
    });

  async function load(): Promise<void> {
    change({ state: 'loading' });
    await calls.settings.businessSettingsWithin();
    saved = receipt.readReceiptSettings();
    show();
    change({ state: settings.readBusinessSettings() === null ? 'missing' : 'ready' });
  }

  async function send(changes: ReceiptChanges, { done, notDone }: Words): Promise<Outcome> {
    try {
      await calls.settings.editReceiptSettings(changes);
    } catch (error) {
      return notDone(error);
    }
    saved = { ...receipt.readReceiptSettings(), ...withoutLogo(changes) };
    for (const name of TEXT_FIELDS) if (changes[name] !== undefined && typed[name]?.trim() === changes[name]) delete typed[name];
    return { isSaved: true, text: done };
  }

  /** Resolves when the change is saved or taken back. */
  async function save(changes: ReceiptChanges, words: Words): Promise<void> {
    waiting = [...waiting, changes];
    show();
    const outcome = await send(changes, words);
    waiting = waiting.filter((other) => other !== changes);
    show();
    change({ outcome });
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    load,
    set: (changes: ChosenChanges) => save(changes, USUAL),
    type(name: TypedText, text: string): void {
      typed[name] = text;
      show();
    },
    async saveTexts(): Promise<void> {
      const { isSavingTexts, unsavedTexts } = shown.view();
      if (isSavingTexts || unsavedTexts.length === 0) return;
      await save(Object.fromEntries(unsavedTexts.map((name) => [name, typed[name]?.trim()])), USUAL);
    },
    /** The logo as a data URL; null removes it. */
    setLogo: (billLogo: string | null) =>
      save(
        { billLogo },
        {
          done: billLogo === null ? 'settingsScreens.logoRemoved' : 'settingsScreens.logoUploaded',
          notDone: logoNotSaved,
        },
      ),
    /** Reports a problem that came up before anything was sent. */
    refuse: (text: Outcome['text']) => change({ outcome: { isSaved: false, text } }),
  });
}

export type ReceiptSettingsDesk = ReturnType<typeof createReceiptSettingsDesk>;
