// The inbox of online orders and the steps that the counter takes with them.

import { type JsonRecord, utcStamp } from '../../../src/rules/values.ts';
import { dayFormatter } from '../../businessDay.ts';
import { onlineOrderDetail, onlineOrderRow } from '../../rows/onlineOrderRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, OnlineOrder, Stored } from '../../state/records.ts';
import { expiresAt, isClosed, isOpen, isPaused, moveOrder, OnlineStatus, otherLock } from '../../trade/onlineOrders.ts';
import { flagOf, idOf, textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, pageOf, success } from '../replies.ts';
import { alreadyHandled, beingBilled, refuseStep } from './refusals.ts';

const VIEW = ['ACCESS_ONLINE_ORDER_VIEW'] as const;
const MANAGE = ['ACCESS_ONLINE_ORDER_MANAGE'] as const;
const CANCEL = ['ACCESS_ONLINE_ORDER_CANCEL'] as const;
const FAKE = 4; // the only reason for which a customer can be blocked
const MANY_FROM_ONE = 5;

type Order = Stored<'onlineOrder'>;

export function withOrder(cloud: Cloud, run: (call: Call, order: Order) => Reply): (call: Call) => Reply {
  return (call) => {
    const order = cloud.tables.onlineOrder.byId(call.business.businessId, idOf(call.params.id));
    return order ? run(call, order) : refuseStep('notFound', 'This order was not found.');
  };
}

const isWaiting = ({ statusId }: OnlineOrder) => statusId === OnlineStatus.Waiting;
const isBilled = ({ statusId }: OnlineOrder) => statusId === OnlineStatus.Completed;

/** The store's state, shown in the inbox and on the counter's badge. */
function storeState(cloud: Cloud, { businessId, intake }: Business, now: number): JsonRecord {
  const waiting = cloud.tables.onlineOrder.all(businessId).filter(({ fields }) => isWaiting(fields));
  const bySource = Map.groupBy(waiting, ({ fields }) => fields.phoneCc + fields.phoneLocal);
  const paused = isPaused(intake, now);
  return {
    paused,
    pausedUntilUtc: paused && intake.pausedUntil !== null ? utcStamp(intake.pausedUntil) : null,
    manyFromOneSource: [...bySource.values()].some((orders) => orders.length >= MANY_FROM_ONE),
    serverTimeUtc: utcStamp(now),
  };
}

export function inboxCalls(cloud: Cloud): Endpoint[] {
  const answer = ({ business, user, at }: Call, order: Order) =>
    success({ data: onlineOrderDetail(cloud, business, order, user.userId, at) });

  /** Returns why an order can no longer be accepted or rejected, or null when it can. */
  const tooLate = (call: Call, order: Order): Reply | null => {
    if (isWaiting(order.fields) && call.at > expiresAt(order.fields)) {
      moveOrder(cloud, order, call.author, { statusId: OnlineStatus.Expired, userId: null });
    }
    if (order.fields.statusId === OnlineStatus.Expired) return refuseStep('expired', 'This order has expired.');
    return isWaiting(order.fields) ? null : alreadyHandled(cloud, order);
  };

  return [
    {
      method: 'GET',
      pattern: '/v1/OnlineOrders/Count',
      needs: VIEW,
      run({ business, at }) {
        const orders = cloud.tables.onlineOrder.all(business.businessId);
        return success({
          data: {
            waiting: orders.filter(({ fields }) => isWaiting(fields)).length,
            open: orders.filter(({ fields }) => isOpen(fields)).length,
            latestId: Math.max(0, ...orders.map(({ id }) => id)),
            setUp: true,
            ...storeState(cloud, business, at),
          },
        });
      },
    },
    {
      method: 'GET',
      pattern: '/v1/OnlineOrders',
      needs: VIEW,
      run(call) {
        const { business, user, query, at } = call;
        const dayOf = dayFormatter(business.timeZone);
        const [from, to] = [textOf(query.get('from')), textOf(query.get('to'))];
        const orders = cloud.tables.onlineOrder.all(business.businessId).sort((a, b) => b.fields.placedAt - a.fields.placedAt);
        const inDays = orders.filter(({ fields: { placedAt } }) => {
          const day = dayOf(placedAt);
          return (from === '' || day >= from) && (to === '' || day <= to);
        });
        const tabs: Record<string, Order[]> = {
          open: orders.filter(({ fields }) => isWaiting(fields) || isOpen(fields)),
          completed: inDays.filter(({ fields }) => isBilled(fields)),
          cancelled: inDays.filter(({ fields }) => isClosed(fields)),
        };
        const isToday = ({ fields: { placedAt } }: Order) => dayOf(placedAt) === dayOf(at);
        const overOn = (listed: readonly Order[] = []) => (from === '' ? listed.filter(isToday) : listed).length;
        const count = (status: number) => orders.filter(({ fields }) => fields.statusId === status).length;
        const { rows } = pageOf(tabs[textOf(query.get('tab'))] ?? tabs.open ?? [], { page: query.get('page'), pageSize: 100 });
        return success({
          data: {
            counts: {
              waiting: count(OnlineStatus.Waiting),
              accepted: count(OnlineStatus.Accepted),
              preparing: count(OnlineStatus.Preparing),
              ready: count(OnlineStatus.Ready),
              billed: overOn(tabs.completed),
              cancelled: overOn(tabs.cancelled),
            },
            orders: rows.map((order) => onlineOrderRow(cloud, business, order, user.userId, at)),
            ...storeState(cloud, business, at),
          },
        });
      },
    },
    { method: 'GET', pattern: '/v1/OnlineOrders/:id', needs: VIEW, run: withOrder(cloud, answer) },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/:id/accept',
      needs: MANAGE,
      run: withOrder(cloud, (call, order) => {
        const refused = tooLate(call, order);
        if (refused) return refused;
        moveOrder(cloud, order, call.author, { statusId: OnlineStatus.Accepted, userId: call.user.userId });
        return answer(call, order);
      }),
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/:id/reject',
      needs: MANAGE,
      run: withOrder(cloud, (call, order) => {
        const refused = tooLate(call, order);
        if (refused) return refused;
        const { business, user, author, body } = call;
        const reasonCode = idOf(body.reasonCode);
        if (reasonCode === 0) return fieldRefusal('reasonCode', 'Please pick a reason');
        const step = { statusId: OnlineStatus.Rejected, userId: user.userId, reasonCode, note: textOf(body.note) };
        moveOrder(cloud, order, author, step);
        if (reasonCode === FAKE && flagOf(body.block)) {
          const phone = order.fields.phoneCc + order.fields.phoneLocal;
          business.intake = { ...business.intake, blockedPhones: [...business.intake.blockedPhones, phone] };
        }
        return answer(call, order);
      }),
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/:id/status',
      needs: MANAGE,
      run: withOrder(cloud, (call, order) => {
        const { Accepted, Preparing, Ready } = OnlineStatus;
        const statusId = { preparing: Preparing, ready: Ready }[textOf(call.body.status).toLowerCase()];
        const from = statusId === Preparing ? [Accepted] : [Accepted, Preparing];
        if (statusId === undefined || !from.some((status) => status === order.fields.statusId)) {
          return refuseStep('badStep', 'This step is not possible now.');
        }
        moveOrder(cloud, order, call.author, { statusId, userId: call.user.userId });
        return answer(call, order);
      }),
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/:id/cancel',
      needs: CANCEL,
      run: withOrder(cloud, (call, order) => {
        const { user, author, body, at } = call;
        const { fields } = order;
        if (fields.statusId === OnlineStatus.CancelledByShop) return success({ data: { alreadyDone: true } });
        if (!isOpen(fields)) {
          return isWaiting(fields) ? refuseStep('badStep', 'Reject the order instead.') : alreadyHandled(cloud, order);
        }
        const holder = otherLock(fields, user.userId, textOf(body.deviceKey), at);
        if (holder) return beingBilled(cloud, order, holder, user.userId, at);
        const reason = { reasonCode: idOf(body.reasonCode) || null, note: textOf(body.note) };
        moveOrder(
          cloud,
          order,
          author,
          { statusId: OnlineStatus.CancelledByShop, userId: user.userId, ...reason },
          { lock: null },
        );
        return answer(call, order);
      }),
    },
  ];
}
