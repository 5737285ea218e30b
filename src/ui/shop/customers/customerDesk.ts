// Creates or changes a customer. He is checked and saved on this computer, and then what he already owes is booked. When that is refused, he
// stays saved and the caller is told: nobody would notice later that an account began too low.

import { type Customer, changedCustomer, readCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import type { CustomerCalls } from '../../base/api/customers.ts';
import { refusalOf } from '../../base/api/refusal.ts';
import { laidOver } from '../../base/changedFields.ts';
import { createView, type Shown } from '../../base/desk.ts';
import type { Said } from '../../base/said.ts';
import type { Shop } from '../../base/shop.ts';
import { type CustomerForm, customerBodyOf, formOf } from './customerForm.ts';
import { formProblems } from './formProblems.ts';
import { refusalWords } from './refusalWords.ts';

export interface CustomerDeskView {
  readonly form: CustomerForm;
  readonly busy: boolean;
  /** Why the save was refused, and the fields that this is about. */
  readonly reasons: readonly Said[];
  readonly wrong: readonly string[];
}

export interface SavedCustomer {
  readonly customer: Customer;
  /** Why the amount that he already owes was refused; null when it was booked, or when he owes nothing. */
  readonly openingRefused: Said | null;
}

export interface CustomerDesk extends Shown<CustomerDeskView> {
  fill(answers: Partial<CustomerForm>): void;
  /** Null when the save was refused, or while another one is running. */
  save(rights: { readonly mayWriteLedger: boolean }): Promise<SavedCustomer | null>;
}

export interface CustomerDeskDeps extends Pick<Shop, 'money' | 'dates' | 'settings' | 'newUuid' | 'log'> {
  readonly calls: Pick<CustomerCalls, 'asHeIsNow' | 'createCustomer' | 'updateCustomer' | 'createLedgerEntry'>;
}

const OPENING_BALANCE_ENTRY_TYPE = 2; // the ledger's number for money that a customer has to pay
const OPENING_BALANCE_COMMENT = 'Opening balance'; // stored with the entry, and the same in every language

const TOGETHER: readonly (readonly (keyof CustomerForm)[])[] = [
  ['mobileNumberCountryCode', 'mobileNumber'],
  ['enableCreditLimit', 'creditLimit'],
];

const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });
/** A change of one of these fields leaves the reasons of a refusal on the screen. */
const ASIDE: ReadonlySet<string> = new Set(['address', 'gender', 'dob', 'note', 'whatsappOptOut']);

/** `customer`: the one to change; null for a new one. */
export function createCustomerDesk(customer: Customer | null, deps: CustomerDeskDeps): CustomerDesk {
  const { calls, money, dates, settings, newUuid, log } = deps;
  const formAt = (known: Customer | null) => formOf(known, settings.getCountryPhoneCode());
  const { change, view, ...shown } = createView<CustomerDeskView>({
    form: formAt(customer),
    busy: false,
    ...NOTHING_WRONG,
  });
  let uuid = newUuid(); // the same until he is saved: after a lost answer, the next press must not create him twice

  async function openingRefusal(customerUUId: string, amount: number): Promise<Said | null> {
    const now = dates.nowUtcStamp();
    const entry = {
      type: OPENING_BALANCE_ENTRY_TYPE,
      amount,
      paymentTypeId: null,
      comment: OPENING_BALANCE_COMMENT,
      settlements: null,
    };
    try {
      await calls.createLedgerEntry({
        ...entry,
        uuid: newUuid(),
        customerUUId,
        paymentDate: dates.todayKey(),
        updatedDate: now,
      });
      return null;
    } catch (error) {
      log('customers.openingBalanceNotSaved', { error: String(error) });
      return refusalWords(error, 'customers.failedCreateEntry');
    }
  }

  async function create(form: CustomerForm, mayWriteLedger: boolean): Promise<SavedCustomer> {
    const body = { ...customerBodyOf(form, null, dates.nowUtcStamp()), uuid };
    const serverId = await calls.createCustomer(body);
    uuid = newUuid();
    const saved = readCustomer({ ...body, serverId });
    const owes = mayWriteLedger ? money.roundHalfUp(form.openingBalance) : 0;
    if (!(owes > 0)) return { customer: saved, openingRefused: null };
    const openingRefused = await openingRefusal(body.uuid, owes);
    return { customer: openingRefused === null ? changedCustomer(saved, { totalBalance: -owes }) : saved, openingRefused };
  }

  async function update(form: CustomerForm, edited: Customer): Promise<SavedCustomer> {
    const now = changedCustomer(edited, (await calls.asHeIsNow(edited)).record);
    const formNow = laidOver(form, formAt(edited), formAt(now), TOGETHER);
    const body = { ...customerBodyOf(formNow, now, dates.nowUtcStamp()), serverId: edited.serverId };
    await calls.updateCustomer(body);
    return { customer: changedCustomer(edited, body), openingRefused: null };
  }

  return Object.freeze<CustomerDesk>({
    ...shown,
    view,
    fill(answers) {
      const forgets = Object.keys(answers).some((field) => !ASIDE.has(field));
      change({ form: { ...view().form, ...answers }, ...(forgets && NOTHING_WRONG) });
    },
    async save({ mayWriteLedger }) {
      const { form, busy } = view();
      if (busy) return null;
      const problems = formProblems(form, customer, { decimals: money.getMoneyDecimals(), today: dates.todayKey() });
      change({ reasons: problems, wrong: problems.map(({ field }) => field) });
      if (problems.length > 0) return null;
      change({ busy: true });
      try {
        return await (customer ? update(form, customer) : create(form, mayWriteLedger));
      } catch (error) {
        log('customers.notSaved', { error: String(error) });
        const refused = refusalWords(error, customer ? 'customers.failedUpdate' : 'customers.failedCreate');
        change({ reasons: [refused], wrong: refusalOf(error).fields });
        return null;
      } finally {
        change({ busy: false });
      }
    },
  });
}
