// A cash movement in the API's form: its day is in `paymentDate`, its time in `createdDate`.

import type { CashRecord } from '../../src/contracts/records.ts';
import { utcStamp } from '../../src/rules/values.ts';
import { shortDate } from '../businessDay.ts';
import type { Stored } from '../state/records.ts';

/** `toDay` gives the shop's day of a moment. */
export function cashRow(item: Stored<'cash'>, toDay: (ms: number) => string): CashRecord {
  const { fields } = item;
  return {
    uuid: item.uuid,
    serverId: item.id,
    shiftUUID: fields.shiftUuid,
    type: fields.type,
    amount: fields.amount,
    comment: fields.comment,
    categoryId: fields.categoryId,
    paymentTypeId: fields.paymentTypeId,
    paymentDate: shortDate(toDay(fields.madeAt)),
    createdDate: utcStamp(fields.madeAt),
    updatedDate: utcStamp(fields.madeAt),
    modifiedDate: utcStamp(fields.madeAt),
  };
}
