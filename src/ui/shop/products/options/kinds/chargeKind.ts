import { PERCENTAGE } from '../../../../../rules/shop/billing/billTotals.ts';
import { type Charge, readCharge } from '../../../../../rules/shop/products/optionRecords.ts';
import { text } from '../../../../../rules/values.ts';
import { NOTHING_WRONG } from '../../../../frame/lists/desk/formDesk.ts';
import type { FormProblem } from '../../../../frame/lists/desk/reasons.ts';
import { OPTION_NAME_MAX, type OptionKind } from './optionKind.ts';
import { type WorthForm, worthLaidOver } from './worth.ts';

export interface ChargeForm extends WorthForm {
  readonly defaultAddToBill: boolean;
}

function problemsOf({ name, value }: ChargeForm): readonly FormProblem[] {
  const wrongName =
    text(name) === null ? 'settings.nameRequired' : name.trim().length > OPTION_NAME_MAX ? 'settings.nameMaxLength' : null;
  return [
    ...(wrongName ? [{ field: 'name', key: wrongName } as const] : []),
    ...(Number(value) > 0 ? [] : [{ field: 'value', key: 'settings.valueGreaterZero' } as const]),
  ];
}

export const CHARGE = Object.freeze<OptionKind<Charge, ChargeForm>>({
  read: readCharge,
  list: ({ listOtherCharges }) => listOtherCharges,
  notLoaded: 'settings.failedLoadOtherCharges',
  create: {
    write: ({ createOtherCharge }) => createOtherCharge,
    done: 'settings.itemCreated',
    failed: 'settings.failedCreateSimple',
  },
  update: {
    write: ({ updateOtherCharge }) => updateOtherCharge,
    done: 'settings.itemUpdated',
    failed: 'settings.failedUpdateSimple',
  },
  removal: {
    remove: ({ deleteOtherCharge }) => deleteOtherCharge,
    done: 'settings.itemDeleted',
    failed: 'settings.failedDelete',
  },
  formOf: (charge) => ({
    name: charge?.name ?? '',
    type: charge?.type ?? PERCENTAGE,
    value: String(charge?.value || ''),
    defaultAddToBill: charge?.defaultAddToBill ?? false,
  }),
  problemsOf,
  takenBackBy({ name, value, type }) {
    if (name !== undefined || value !== undefined) return NOTHING_WRONG;
    return type === undefined ? {} : { wrong: NOTHING_WRONG.wrong }; // only the mark at the field goes: the reason can still be read
  },
  laidOver: worthLaidOver,
  restOf: ({ type, value, defaultAddToBill }) => ({ type, value: Number(value), defaultAddToBill }),
});
