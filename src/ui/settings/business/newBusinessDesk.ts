// Adds a business to the account. Its products and taxes are set up later, when it is opened.

import type { Log } from '../../../contracts/log.ts';
import type { Business } from '../../../rules/session/businesses.ts';
import type { JsonRecord } from '../../../rules/values.ts';
import type { BusinessType } from '../../base/api/account.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { createView } from '../../base/desk.ts';
import type { Said } from '../../base/said.ts';

export interface NewBusinessForm {
  readonly name: string;
  readonly phone: string;
  readonly address: string;
  /** Null while none is chosen. */
  readonly businessTypeId: number | null;
}

export interface NewBusinessView {
  readonly form: NewBusinessForm;
  readonly isSaving: boolean;
  readonly reason: Said | null;
  readonly wrong: readonly string[];
}

export interface NewBusinessDeps {
  readonly create: (business: JsonRecord) => Promise<Business>;
  readonly loadTypes: () => Promise<readonly BusinessType[]>;
  readonly log: Log;
}

const SHORTEST_NAME = 2; // characters
const EMPTY: NewBusinessForm = Object.freeze({ name: '', phone: '', address: '', businessTypeId: null });
const NOTHING_WRONG = Object.freeze({ reason: null, wrong: [] });

export function createNewBusinessDesk({ create, loadTypes, log }: NewBusinessDeps) {
  const { change, ...shown } = createView<NewBusinessView>({ form: EMPTY, isSaving: false, ...NOTHING_WRONG });

  /** The name of the type, which the server stores as the description of the business. */
  async function typeName(typeId: number): Promise<string> {
    const types = await loadTypes().catch(() => []); // the business is then created without it
    return types.find(({ id }) => id === typeId)?.name ?? '';
  }

  return Object.freeze({
    ...shown,
    fill(answers: Partial<NewBusinessForm>): void {
      const isAnswer = 'name' in answers || 'businessTypeId' in answers;
      change({ form: { ...shown.view().form, ...answers }, ...(isAnswer && NOTHING_WRONG) });
    },
    /** Returns null when the server has refused. */
    async save(): Promise<Business | null> {
      const { form, isSaving } = shown.view();
      if (isSaving) return null;
      const { businessTypeId } = form;
      const name = form.name.trim();
      if (name.length < SHORTEST_NAME) change({ reason: 'settings.businessNameRequired', wrong: ['name'] });
      else if (businessTypeId === null) change({ reason: 'settings.businessTypeRequired', wrong: ['businessTypeId'] });
      if (name.length < SHORTEST_NAME || businessTypeId === null) return null;

      change({ isSaving: true, ...NOTHING_WRONG });
      try {
        const rest = { description: await typeName(businessTypeId), phone: form.phone.trim(), address: form.address.trim() };
        const given = Object.fromEntries(Object.entries(rest).filter(([, text]) => text !== ''));
        return await create({ name, businessTypeId, ...given });
      } catch (error) {
        log('business.notAdded', { error: String(error) });
        const { words, fields } = refusalOf(error);
        change({ reason: words === '' ? 'settings.failedAddBusiness' : { words }, wrong: fields });
        return null;
      } finally {
        change({ isSaving: false });
      }
    },
  });
}
