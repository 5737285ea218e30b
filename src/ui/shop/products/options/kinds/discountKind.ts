import { PERCENTAGE } from '../../../../../rules/shop/billing/billTotals.ts';
import { type Discount, readDiscount } from '../../../../../rules/shop/products/optionRecords.ts';
import { text } from '../../../../../rules/values.ts';
import type { FormProblem } from '../../../../frame/lists/desk/reasons.ts';
import type { OptionKind } from './optionKind.ts';
import { type WorthForm, worthLaidOver } from './worth.ts';

function problemsOf({ name, value }: WorthForm): readonly FormProblem[] {
  const worth = Number.parseFloat(value);
  return [
    ...(text(name) === null ? [{ field: 'name', key: 'settings.discountNameRequired' } as const] : []),
    ...(worth >= 0 ? [] : [{ field: 'value', key: 'settings.validValue' } as const]),
  ];
}

export const DISCOUNT = Object.freeze<OptionKind<Discount, WorthForm>>({
  read: readDiscount,
  list: ({ listDiscounts }) => listDiscounts,
  notLoaded: 'settings.failedLoadDiscounts',
  create: {
    write: ({ createDiscount }) => createDiscount,
    done: 'settings.discountCreated',
    failed: 'settings.failedCreateDiscount',
  },
  update: {
    write: ({ updateDiscount }) => updateDiscount,
    done: 'settings.discountUpdated',
    failed: 'settings.failedUpdateDiscount',
  },
  removal: {
    remove: ({ deleteDiscount }) => deleteDiscount,
    done: 'settings.discountDeleted',
    failed: 'settings.failedDeleteDiscount',
  },
  formOf: (discount) => ({
    name: discount?.name ?? '',
    type: discount?.type ?? PERCENTAGE,
    value: String(discount?.value ?? ''),
  }),
  problemsOf,
  laidOver: worthLaidOver,
  restOf: ({ type, value }) => ({ type, value: Number.parseFloat(value) }),
});
