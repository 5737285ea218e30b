// Uploads of shifts and cash movements.

import type { CashRecord, ShiftRecord } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { isUuid, numberOf, utcMsOf } from '../../../src/rules/values.ts';
import { dayFormatter } from '../../businessDay.ts';
import { shiftRow } from '../../rows/shiftRow.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type Stored, Way } from '../../state/records.ts';
import { shiftOf } from '../../trade/bills.ts';
import { idOf, textOf, textOrNull } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { fieldRefusal, refuse, success } from '../replies.ts';
import { badUuid, repeated } from '../uploads.ts';

const ALREADY_OPEN = 'This user already has a shift open (on another device or the web). Please close that shift first.';
const NO_OPEN_SHIFT = 'Shift does not exist';
const NO_SUCH_SHIFT = 'Unable to find shift details';

export const idReply = (item: { readonly id: number }) => success({ details: { id: item.id } });

export function openShiftOf(cloud: Cloud, businessId: number, userId: number): Stored<'shift'> | undefined {
  return cloud.tables.shift.all(businessId).find(({ fields }) => fields.userId === userId && fields.closedAt === null);
}

export function counterCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'GET',
      pattern: '/v3/Shift/GetActiveDetail',
      needs: ['ACCESS_SHIFT_VIEW', 'ACCESS_POS'],
      run({ business, user }) {
        const shift = openShiftOf(cloud, business.businessId, user.userId);
        return shift ? success({ shift: shiftRow(cloud, shift, dayFormatter(business.timeZone)) }) : refuse(NO_OPEN_SHIFT);
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Shift/list',
      needs: ['ACCESS_SHIFT_VIEW', 'ACCESS_POS'],
      run({ business, user, query }) {
        const seesAll = query.get('allUsers') === 'true' && mayAny(cloud, user, ['ACCESS_BILL_VIEW_ALL']);
        const shifts = cloud.tables.shift
          .all(business.businessId)
          .filter(({ fields }) => seesAll || fields.userId === user.userId)
          .sort((a, b) => b.fields.openedAt - a.fields.openedAt);
        const toDay = dayFormatter(business.timeZone);
        return success({ data: shifts.map((shift) => shiftRow(cloud, shift, toDay)) });
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Shift/Create',
      entity: 'shift',
      run({ business: { businessId }, user: { userId }, author, body, at }: Call<ShiftRecord>) {
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const { shift: shifts } = cloud.tables;
        const stored = shifts.byUuid(businessId, uuid);
        if (stored) return repeated(cloud, () => idReply(stored));
        if (openShiftOf(cloud, businessId, userId)) return refuse(ALREADY_OPEN);
        const own = shifts.all(businessId).filter(({ fields }) => fields.userId === userId);
        const fields = {
          number: 1 + Math.max(0, ...own.map((shift) => shift.fields.number)),
          userId,
          cashOnStart: numberOf(body.cashOnStart),
          openedAt: utcMsOf(body.openedDate) || at,
          closedAt: null,
          cashOnEnd: null,
          reason: null,
        };
        return idReply(shifts.add({ id: cloud.nextId('shift'), uuid, businessId, fields }, author));
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Shift/Close',
      entity: 'shift',
      run({ business, author, body, at }: Call<ShiftRecord>) {
        const shift = cloud.tables.shift.byUuid(business.businessId, textOf(body.uuid));
        if (!shift) return refuse(NO_SUCH_SHIFT);
        if (shift.fields.closedAt === null) {
          const closed = {
            cashOnEnd: numberOf(body.cashOnEnd),
            closedAt: utcMsOf(body.closedDate) || at,
            reason: textOrNull(body.reason),
          };
          cloud.tables.shift.change(shift, closed, author);
        }
        return idReply(shift);
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Expense/Create',
      entity: 'cash',
      run({ business: { businessId, lists }, user, author, body, at }: Call<CashRecord>) {
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const stored = cloud.tables.cash.byUuid(businessId, uuid);
        if (stored) return repeated(cloud, () => idReply(stored));
        const type = numberOf(body.type);
        if (type !== Way.In && type !== Way.Out) return fieldRefusal('type', 'Please select cash in or cash out');
        if (numberOf(body.amount) <= 0) return fieldRefusal('amount', 'Amount must be greater than zero');
        const shift = shiftOf(cloud, businessId, body);
        const fields = {
          shiftId: shift?.id ?? null,
          shiftUuid: shift?.uuid ?? textOrNull(body.shiftUUID),
          userId: user.userId,
          type,
          amount: roundMoney(body.amount, 3),
          comment: textOf(body.comment),
          categoryId: idOf(body.categoryId) || (lists.expensesCategory.find((category) => category.type === type)?.id ?? 0),
          paymentTypeId: idOf(body.paymentTypeId) || null,
          madeAt: utcMsOf(body.updatedDate) || at,
        };
        return idReply(cloud.tables.cash.add({ id: cloud.nextId('cash'), uuid, businessId, fields }, author));
      },
    },
  ];
}
