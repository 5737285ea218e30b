// The business profile while it is being changed. The server takes it whole, so it is read once more right before it is saved: an address
// that was changed at another till meanwhile stays changed.

import type { BusinessDetail } from '../../../rules/shop/receipts/businessHeader.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { changedFields } from '../../base/changedFields.ts';
import { createView } from '../../base/desk.ts';
import type { Outcome } from '../../base/outcome/outcome.ts';
import { type Said, saidBy } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';
import { type BusinessProfile, businessProfileOf, missingAnswers, trimmedProfile } from './businessProfile.ts';

export interface BusinessProfileView {
  /** As it is typed. Null until it was read: nothing can be saved over what nobody has seen. */
  readonly profile: BusinessProfile | null;
  /** Written elsewhere. */
  readonly description: string;
  readonly isChanged: boolean;
  /** Why there is nothing to see. */
  readonly notLoaded: Said | null;
  readonly isSaving: boolean;
  /** Why it was not saved, and the fields that are meant. */
  readonly reasons: readonly Said[];
  readonly wrong: readonly string[];
  readonly outcome: Outcome | null;
}

export interface BusinessProfileDeps extends Pick<Shop, 'settings' | 'log'> {
  readonly calls: Pick<Shop['calls'], 'account' | 'settings'>;
  /** The shop has this name now. */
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
    /** A failure is remembered for a while by all who read in the background; who asks again wants to know now. */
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
        show({ ...saved, ...changedFields(profile, shown.view().profile ?? profile) }); // what was typed meanwhile stays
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
