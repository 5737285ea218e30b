// How a shop lets itself be paid. The built-in types stay as they are, and points are none of the list: they are spent by their own rules.

import type { PaymentTypeRecord } from '../../../contracts/records.ts';
import { withoutLoyaltyPaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { recordsOf, text } from '../../../rules/values.ts';
import { WHOLE } from '../../base/api/catalog.ts';
import { idMadeBefore } from '../../base/api/refusal.ts';
import type { Shop } from '../../base/shop.ts';
import { onCatalogChange } from '../../base/status/catalogChange.ts';
import { type FormSource, type NamedForm, NOTHING_WRONG } from '../../frame/lists/desk/formDesk.ts';
import type { ListSource } from '../../frame/lists/desk/listDesk.ts';
import type { FormProblem } from '../../frame/lists/desk/reasons.ts';

export interface PaymentTypeForm extends NamedForm {
  readonly status: boolean;
}

export const PAYMENT_TYPE_NAME_MAX = 64;

/** As it is shown: only a type that was switched off is inactive, and one that was never changed dates from its beginning. */
const shownType = (type: PaymentTypeRecord): PaymentTypeRecord => ({
  ...type,
  status: type.status !== false,
  modifiedDate: type.modifiedDate || type.createdDate,
});

export const paymentTypeList = ({ calls, status }: Pick<Shop, 'calls' | 'status'>): ListSource<PaymentTypeRecord> => ({
  read: async () => withoutLoyaltyPaymentType(recordsOf((await calls.customers.listPaymentTypes()).data)).map(shownType),
  notLoaded: 'settings.failedLoadPaymentTypes',
  removal: {
    remove: ({ paymentTypeId }) => calls.catalog.deletePaymentType({ paymentTypeId }),
    done: 'settings.paymentTypeDeleted',
    failed: 'settings.failedDelete',
  },
  watch: (changed) => onCatalogChange(status, changed),
});

function problemsOf({ name }: PaymentTypeForm): readonly FormProblem[] {
  const { length } = name.trim();
  if (length === 0) return [{ field: 'name', key: 'settings.paymentTypeNameRequired' }];
  return length > PAYMENT_TYPE_NAME_MAX ? [{ field: 'name', key: 'settings.nameMaxLength' }] : [];
}

export const paymentTypeForm = ({
  calls: { catalog, customers },
}: Pick<Shop, 'calls'>): FormSource<PaymentTypeRecord, PaymentTypeForm> => ({
  create: { done: 'settings.paymentTypeCreated', failed: 'settings.failedCreate' },
  update: { done: 'settings.paymentTypeUpdated', failed: 'settings.failedUpdate' },
  formOf: (type) => ({ name: text(type?.name) ?? '', status: type?.status !== false }),
  problemsOf,
  takenBackBy: ({ name }) => (name === undefined ? {} : NOTHING_WRONG),
  async readNow({ paymentTypeId }) {
    const { data } = await customers.listPaymentTypes(WHOLE);
    return recordsOf(data).find((type) => type.paymentTypeId === paymentTypeId) ?? null;
  },
  madeBefore(sent) {
    const paymentTypeId = idMadeBefore(sent);
    return paymentTypeId === null ? null : { paymentTypeId };
  },
  send({ name, status }, edited) {
    const type = { name: name.trim(), status };
    return edited ? catalog.updatePaymentType({ paymentTypeId: edited.paymentTypeId, ...type }) : catalog.createPaymentType(type); // a type has no id of ours: the data worker looks whether a lost try has made it
  },
});
