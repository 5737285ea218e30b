// Edits the business profile. The server takes it only as a whole, so it is loaded again right before it is saved, to keep an address that
// was changed at another till meanwhile.

import type { BusinessDetail } from '../../../rules/shop/receipts/businessHeader.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { changedFields } from '../../base/changedFields.ts';
import { createView } from '../../base/desk.ts';
import type { Outcome } from '../../base/outcome/outcome.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';
import { type BusinessProfile, businessProfileOf, missingAnswers, trimmedProfile } from './businessProfile.ts';

export interface BusinessProfileView {
  /** The typed values. Null until the profile has loaded, so that nothing is saved over data that nobody has seen. */
  readonly profile: BusinessProfile | null;
  /** Shown here, but edited elsewhere. */
  readonly description: string;
  readonly isChanged: boolean;
  readonly notLoaded: Said | null;
  readonly isSaving: boolean;
  /** Why the profile was not saved, and which fields are affected. */
  readonly reasons: readonly Said[];
  readonly wrong: readonly string[];
  readonly outcome: Outcome | null;
}

export interface BusinessProfileDeps extends Pick<Shop, 'settings' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'account' | 'settings'>;
  /** Called when the shop has a new name. */
  readonly onNamed: (name: string) => void;
}

const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });

export function createBusinessProfileDesk({ calls: { account, settings }, settings: stored, log, onNamed }: BusinessProfileDeps) {
  let saved: BusinessProfile | null = null; // as the server had it last
  const { change, ...shown } = createView<BusinessProfileView>({
    profile: null,
    description: '',
    isChanged: false,
    notLoaded: null,
    isSaving: false,
    ...NOTHING_WRONG,
    outcome: null,
  });

  function show(profile: BusinessProfile): void {
    change({ profile, isChanged: saved !== null && Object.keys(changedFields(saved, trimmedProfile(profile))).length > 0 });
  }

  async function load(read: () => Promise<BusinessDetail>): Promise<void> {
    change({ notLoaded: null });
    try {
      const business = await read();
      saved = businessProfileOf(business);
      change({ description: business.description });
      show(saved);
    } catch (error) {
      log('businessProfile.notLoaded', { error: String(error) });
      change({ notLoaded: saidBy(error, 'settings.failedLoadBusiness') });
    }
  }

  async function send(profile: BusinessProfile, known: BusinessProfile): Promise<void> {
    const now = businessProfileOf(await account.getBusinessDetailNow());
    const next = { ...now, ...changedFields(known, profile) };
    await account.editBusinessProfile({ ...next });
    stored.storeBusinessType(next.businessTypeId);
    onNamed(next.name);
    saved = next;
    // Read again, so that a receipt has the new address also when the line is gone by then.
    const renewed = account
      .getBusinessDetail()
      .catch((error: unknown) => log('businessProfile.notRenewed', { error: String(error) }));
    await Promise.all([renewed, settings.renewBusinessSettings()]);
  }

  return Object.freeze({
    ...shown,
    open() {
      void load(account.getBusinessDetail);
      return () => undefined;
    },
    /** Background requests get the same failure again for a while, so a retry by the user asks the server directly. */
    loadAgain: () => load(account.getBusinessDetailNow),
    fill(answers: Partial<BusinessProfile>): void {
      const { profile } = shown.view();
      if (!profile) return;
      if ('name' in answers || 'businessTypeId' in answers) change(NOTHING_WRONG);
      show({ ...profile, ...answers });
    },
    async save(): Promise<void> {
      const { profile, isSaving } = shown.view();
      if (!profile || !saved || isSaving) return;
      const missing = missingAnswers(profile);
      change({ reasons: missing.map(({ text }) => text), wrong: missing.map(({ field }) => field) });
      if (missing.length > 0) return;
      change({ isSaving: true });
      try {
        await send(trimmedProfile(profile), saved);
        show({ ...saved, ...changedFields(profile, shown.view().profile ?? profile) }); // keeps what was typed during the save
        change({ outcome: { isSaved: true, text: 'settings.businessUpdated' } });
      } catch (error) {
        log('businessProfile.notSaved', { error: String(error) });
        const { words, fields } = refusalOf(error);
        change({ reasons: [words === '' ? 'settings.failedUpdateBusiness' : { words }], wrong: fields });
      } finally {
        change({ isSaving: false });
      }
    },
  });
}
