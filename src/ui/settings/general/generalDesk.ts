// The general settings while they are being set. A change shows at once and is saved behind it, one after the other. Shown is what was saved
// last with all changes on top that are still on their way: when one fails, it alone goes back.

import type { Country } from '../../base/api/account.ts';
import { createView } from '../../base/desk.ts';
import { failedWith, type Outcome, SAVED } from '../../base/outcome/outcome.ts';
import { areGeneralSettingsKnown, type GeneralSettings, generalSettingsOf } from '../../base/settings/generalSettings.ts';
import type { Shop } from '../../base/shop.ts';

export interface GeneralSettingsView {
  /** `missing`: this computer has none and the server can't be asked. */
  readonly state: 'loading' | 'missing' | 'ready';
  readonly settings: GeneralSettings;
  /** Whose currencies can be chosen; empty until the server has told them. */
  readonly countries: readonly Country[];
  readonly outcome: Outcome | null;
}

export type GeneralSettingsDeps = Pick<Shop, 'settings' | 'log'> & {
  readonly calls: Pick<Shop['calls'], 'settings' | 'account'>;
};

export function createGeneralDesk({ settings, calls, log }: GeneralSettingsDeps) {
  const read = () => generalSettingsOf(settings.businessSettingsOrEmpty());
  let saved = read();
  let waiting: readonly Partial<GeneralSettings>[] = []; // in the order in which they were made
  const { change, ...shown } = createView<GeneralSettingsView>({
    state: 'loading',
    settings: saved,
    countries: [],
    outcome: null,
  });

  const show = () => change({ settings: Object.assign({}, saved, ...waiting) });

  async function loadCountries(): Promise<void> {
    try {
      change({ countries: await calls.account.getCountryList() });
    } catch (error) {
      log('generalSettings.noCountries', { error: String(error) });
    }
  }

  async function load(): Promise<void> {
    change({ state: 'loading' });
    void loadCountries();
    await calls.settings.businessSettingsWithin();
    saved = read();
    show();
    change({ state: areGeneralSettingsKnown(settings.businessSettingsOrEmpty()) ? 'ready' : 'missing' });
  }

  async function send(changes: Partial<GeneralSettings>): Promise<Outcome> {
    try {
      await calls.settings.editGeneralSettings(changes);
    } catch (error) {
      return failedWith(error, 'settingsScreens.saveFailed');
    }
    saved = { ...read(), ...changes };
    return { ...SAVED };
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return settings.subscribe(() => {
        saved = read();
        show();
      });
    },
    load,
    /** Resolves when it is saved or has gone back. */
    async set(changes: Partial<GeneralSettings>): Promise<void> {
      waiting = [...waiting, changes];
      show();
      const outcome = await send(changes);
      waiting = waiting.filter((other) => other !== changes);
      show();
      change({ outcome });
    },
  });
}

export type GeneralDesk = ReturnType<typeof createGeneralDesk>;
