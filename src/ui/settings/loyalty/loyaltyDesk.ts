// Edits the rules of the loyalty points. They are saved by a button, and only the fields that were changed.

import { roundMoney } from '../../../rules/rounding.ts';
import {
  checkEarnPercentText,
  checkMaxRedeemText,
  checkMinRedeemText,
  DEFAULT_MAX_REDEEM_PERCENT,
  DEFAULT_MIN_REDEEM,
  readLoyaltyConfig,
} from '../../../rules/shop/customers/loyaltySettings.ts';
import { type LoyaltySettingsPayload, loyaltySettingsOf } from '../../base/api/businessSettings.ts';
import { createView } from '../../base/desk.ts';
import { failedWith, type Outcome } from '../../base/outcome/outcome.ts';
import type { Said } from '../../base/said.ts';
import { areGeneralSettingsKnown } from '../../base/settings/generalSettings.ts';
import type { Shop } from '../../base/shop.ts';

export type LoyaltyField = keyof LoyaltySettingsPayload;
type Texts = Readonly<Record<LoyaltyField, string>>;

export interface LoyaltyView {
  /** `missing`: no settings are stored on this computer, and the server can't be reached. */
  readonly state: 'loading' | 'missing' | 'ready';
  /** The texts in the fields. */
  readonly texts: Texts;
  readonly isUnsaved: boolean;
  readonly isSaving: boolean;
  /** False when the server can store how points are earned, but not yet how they are spent. */
  readonly isRedeemReady: boolean;
  readonly problem: { readonly text: Said; readonly field: LoyaltyField | null } | null;
  readonly outcome: Outcome | null;
}

export type LoyaltyDeps = Pick<Shop, 'settings'> & { readonly calls: Pick<Shop['calls'], 'settings'> };

const FIELDS = ['loyaltyPercentage', 'loyaltyMinRedeem', 'loyaltyMaxRedeemPercent'] as const;

const RULES = {
  loyaltyPercentage: { check: checkEarnPercentText, whenEmpty: 0 },
  loyaltyMinRedeem: { check: checkMinRedeemText, whenEmpty: DEFAULT_MIN_REDEEM },
  loyaltyMaxRedeemPercent: { check: checkMaxRedeemText, whenEmpty: DEFAULT_MAX_REDEEM_PERCENT },
} as const;

const normalizeTwoDecimals = (value: number) => String(roundMoney(value, 2));

export function createLoyaltyDesk({ settings, calls }: LoyaltyDeps) {
  let saved = read();
  let typed: Partial<Texts> = {};
  const { change, ...shown } = createView<LoyaltyView>({
    state: 'loading',
    texts: saved,
    isUnsaved: false,
    isSaving: false,
    isRedeemReady: true,
    problem: null,
    outcome: null,
  });

  /** `changes`: values that the server has accepted, and that the stored settings may lack when it could not be asked again. */
  function read(changes: Partial<LoyaltySettingsPayload> = {}): Texts {
    const held = { ...loyaltySettingsOf(settings.businessSettingsOrEmpty()), ...changes };
    return {
      loyaltyPercentage: normalizeTwoDecimals(held.loyaltyPercentage),
      loyaltyMinRedeem: normalizeTwoDecimals(held.loyaltyMinRedeem),
      loyaltyMaxRedeemPercent: normalizeTwoDecimals(held.loyaltyMaxRedeemPercent),
    };
  }

  const textIn = (field: LoyaltyField) => (typed[field] ?? saved[field]).trim();
  const typedAnew = () => FIELDS.filter((field) => textIn(field) !== saved[field]);
  const show = () => change({ texts: { ...saved, ...typed }, isUnsaved: typedAnew().length > 0 });

  async function load(): Promise<void> {
    change({ state: 'loading' });
    await calls.settings.businessSettingsWithin();
    const stored = settings.businessSettingsOrEmpty();
    saved = read();
    show();
    change({
      state: areGeneralSettingsKnown(stored) ? 'ready' : 'missing',
      isRedeemReady: readLoyaltyConfig(stored).ready,
    });
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    load,
    type(field: LoyaltyField, text: string): void {
      typed = { ...typed, [field]: text };
      show();
      change({ problem: null });
    },
    async save(): Promise<void> {
      const fields = typedAnew();
      if (shown.view().isSaving || fields.length === 0) return;
      for (const field of fields) {
        const text = RULES[field].check(textIn(field));
        if (text !== null) return change({ problem: { text, field } });
      }
      const sent = typed;
      const numbers = fields.map((field) => [field, Number(textIn(field) || RULES[field].whenEmpty)]);
      const changes: Partial<LoyaltySettingsPayload> = Object.fromEntries(numbers);
      change({ isSaving: true, problem: null });
      try {
        await calls.settings.editLoyaltySettings(changes);
        saved = read(changes);
        if (typed === sent) typed = {}; // otherwise the user has typed on during the save
        show();
        change({ outcome: { isSaved: true, text: 'settings.loyaltyUpdated' } });
      } catch (error) {
        change({ problem: { text: failedWith(error, 'settings.failedUpdateLoyalty').text, field: null } });
      }
      change({ isSaving: false });
    },
  });
}
