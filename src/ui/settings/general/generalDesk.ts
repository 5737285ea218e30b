// The page for the general settings. Each change is shown at once and saved in the background, one after the other. The page shows the
// saved settings with all changes applied that are still being saved, so a failed change is undone without touching the others.

import type { Country } from '../../base/api/account.ts';
import { createView } from '../../base/desk.ts';
import { failedWith, type Outcome, SAVED } from '../../base/outcome/outcome.ts';
import { areGeneralSettingsKnown, type GeneralSettings, generalSettingsOf } from '../../base/settings/generalSettings.ts';
import type { Shop } from '../../base/shop.ts';

export interface GeneralSettingsView {
  /** `missing`: no settings are stored on this computer, and the server can't be reached. */
  readonly state: 'loading' | 'missing' | 'ready';
  readonly settings: GeneralSettings;
  /** The countries whose currencies can be chosen; empty until the list has loaded. */
  readonly countries: readonly Country[];
  readonly outcome: Outcome | null;
}

export type GeneralSettingsDeps = Pick<Shop, 'settings' | 'log'> & {
  readonly calls: Pick<Shop['calls'], 'settings' | 'account'>;
};

export function createGeneralDesk({ settings, calls, log }: GeneralSettingsDeps) {
  const read = () => generalSettingsOf(settings.businessSettingsOrEmpty());
  let saved = read();
  let waiting: readonly Partial<GeneralSettings>[] = []; // the changes that are still being saved, in their order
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
    /** Resolves when the change is saved, or undone after a failure. */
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
