// The payment types of the shop. The built-in ones can't be changed, and loyalty points are left out because they have rules of their own.

import {
  type PaymentType,
  readPaymentType,
  withoutLoyaltyPaymentType,
} from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { WHOLE } from '../../base/api/apiClient.ts';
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

export const paymentTypeList = ({ calls, status }: Pick<Shop, 'calls' | 'status'>): ListSource<PaymentType> => ({
  read: async () => withoutLoyaltyPaymentType(await calls.customers.listPaymentTypes()),
  notLoaded: 'settings.failedLoadPaymentTypes',
  removal: {
    remove: ({ id }) => calls.catalog.deletePaymentType({ paymentTypeId: id }),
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
}: Pick<Shop, 'calls'>): FormSource<PaymentType, PaymentTypeForm> => ({
  create: { done: 'settings.paymentTypeCreated', failed: 'settings.failedCreate' },
  update: { done: 'settings.paymentTypeUpdated', failed: 'settings.failedUpdate' },
  formOf: (type) => ({ name: type?.name ?? '', status: type?.isActive ?? true }),
  problemsOf,
  takenBackBy: ({ name }) => (name === undefined ? {} : NOTHING_WRONG),
  readNow: async (edited) => (await customers.listPaymentTypes(WHOLE)).find(({ id }) => id === edited.id) ?? null,
  madeBefore(sent) {
    const id = idMadeBefore(sent);
    return id === null ? null : readPaymentType({ paymentTypeId: id });
  },
  send({ name, status }, edited) {
    const type = { name: name.trim(), status };
    // A new type is sent without an id of ours: the data worker looks whether an earlier try has created it.
    return edited ? catalog.updatePaymentType({ paymentTypeId: edited.id, ...type }) : catalog.createPaymentType(type);
  },
});
