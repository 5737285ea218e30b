import { TAX_INCLUDED } from '../../../rules/shop/billing/linePricing.ts';
import { readTax, type Tax } from '../../../rules/shop/products/optionRecords.ts';
import { text } from '../../../rules/values.ts';
import type { NamedForm } from '../../frame/lists/desk/formDesk.ts';
import type { FormProblem } from '../../frame/lists/desk/reasons.ts';
import type { OptionKind } from '../../shop/products/options/kinds/optionKind.ts';

export interface TaxForm extends NamedForm {
  /** The stored value, also when it is none of the choices. */
  readonly type: number;
  /** As typed. */
  readonly percentage: string;
}

const problemsOf = ({ name, percentage }: TaxForm): readonly FormProblem[] => [
  ...(text(name) === null ? [{ field: 'name', key: 'settings.taxNameRequired' } as const] : []),
  ...(Number.parseFloat(percentage) >= 0 ? [] : [{ field: 'percentage', key: 'settings.validPercentage' } as const]),
];

export const TAX = Object.freeze<OptionKind<Tax, TaxForm>>({
  read: readTax,
  list: ({ listTaxes }) => listTaxes,
  notLoaded: 'settings.failedLoadTaxes',
  create: { write: ({ createTax }) => createTax, done: 'settings.taxCreated', failed: 'settings.failedCreateTax' },
  update: { write: ({ updateTax }) => updateTax, done: 'settings.taxUpdated', failed: 'settings.failedUpdateTax' },
  removal: { remove: ({ deleteTax }) => deleteTax, done: 'settings.taxDeleted', failed: 'settings.failedDeleteTax' },
  formOf: (tax) => ({
    name: tax?.name ?? '',
    type: tax?.type ?? TAX_INCLUDED,
    percentage: String(tax?.percentage ?? ''),
  }),
  problemsOf,
  restOf: ({ type, percentage }) => ({ type, percentage: Number.parseFloat(percentage) }),
});
