import type { ChargeRecord, Fields } from '../../../contracts/records.ts';
import { numberOf } from '../../values.ts';

type Charge = ChargeRecord & Fields<'id' | 'percentage'>;

/** The extra charges that every new bill begins with: a shop's packing or service charge. */
export const defaultCharges = <Any extends Charge>(charges: readonly Any[]) =>
  charges
    .filter(({ defaultAddToBill }) => defaultAddToBill === true)
    .map((charge) => ({
      ...charge,
      key: String(charge.uuid ?? charge.serverId ?? charge.id),
      checked: true,
      value: numberOf(charge.value ?? charge.percentage),
    }));
