// How the shop takes online orders.

import { utcStamp } from '../../../src/rules/values.ts';
import { addDays, dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, OnlineIntake } from '../../state/records.ts';
import { ACCEPT_MINUTES, isPaused, placeOrder } from '../../trade/onlineOrders.ts';
import { flagOf, textOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';

const VIEW = ['ACCESS_ONLINE_ORDER_VIEW'] as const;
const MANAGE = ['ACCESS_ONLINE_ORDER_MANAGE'] as const;
const MINUTE_MS = 60_000;
const MAX_MESSAGE = 100; // characters

/** The moment at which a pause ends; null when it lasts until someone reopens the store. */
function pauseEnd(pauseFor: string, { timeZone }: Business, now: number): number | null {
  if (pauseFor === '30m') return now + 30 * MINUTE_MS;
  if (pauseFor === '1h') return now + 60 * MINUTE_MS;
  if (pauseFor !== 'today') return null;
  const dayOf = dayFormatter(timeZone);
  const tomorrow = addDays(dayOf(now), 1);
  let midnight = Math.ceil(now / MINUTE_MS) * MINUTE_MS;
  while (dayOf(midnight) < tomorrow) midnight += MINUTE_MS;
  return midnight;
}

function intakeOf({ business, body, at }: Call): OnlineIntake {
  const old = business.intake;
  const flag = (value: unknown, stored: boolean) => (value === undefined || value === null ? stored : flagOf(value));
  const pauseFor = textOf(body.pauseFor);
  return {
    ...old,
    takeOrders: flag(body.takeOrders, old.takeOrders),
    allowPickup: flag(body.allowPickup, old.allowPickup),
    allowDineIn: flag(body.allowDineIn, old.allowDineIn),
    allowDelivery: flag(body.allowDelivery, old.allowDelivery),
    pauseMessage: body.pauseMessage === undefined ? old.pauseMessage : textOf(body.pauseMessage).slice(0, MAX_MESSAGE),
    ...(pauseFor === '' ? {} : { pauseFor, pausedUntil: pauseEnd(pauseFor, business, at) }),
  };
}

export function onlineStoreCalls(cloud: Cloud): Endpoint[] {
  const settings = ({ business, at }: Call) => {
    const { blockedPhones: _phones, pausedUntil, ...intake } = business.intake;
    return success({
      data: {
        ...intake,
        isPaused: isPaused(business.intake, at),
        pausedUntilUtc: pausedUntil === null ? null : utcStamp(pausedUntil),
        acceptMinutes: ACCEPT_MINUTES,
        setUp: true,
        published: business.storefront.isEnabled === true,
        serverReady: true,
      },
    });
  };

  return [
    { method: 'GET', pattern: '/v1/OnlineOrders/settings', needs: VIEW, run: settings },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/settings',
      needs: MANAGE,
      run(call) {
        const intake = intakeOf(call);
        if (!intake.allowPickup && !intake.allowDineIn && !intake.allowDelivery) {
          return refuse('Allow at least one kind of order.');
        }
        call.business.intake = intake;
        return settings(call);
      },
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/test',
      needs: MANAGE,
      run({ business: { businessId }, author, at }) {
        const product = cloud.tables.product.all(businessId)[0];
        const orders = cloud.tables.onlineOrder.all(businessId);
        const order = placeOrder(
          cloud,
          businessId,
          cloud.nextUuid(),
          {
            orderNo: 1 + Math.max(0, ...orders.map(({ fields }) => fields.orderNo)),
            placedAt: at,
            orderTypeId: 1,
            table: '',
            customerName: 'Test order',
            phoneCc: '',
            phoneLocal: '',
            lines: product ? [{ productId: product.id, qty: 1, price: product.fields.sellingPrice }] : [],
            note: '',
            addressLine: '',
            landmark: '',
            mapsUrl: '',
            isTest: true,
          },
          author,
        );
        return success({ data: { id: order.id, orderNo: order.fields.orderNo } });
      },
    },
    {
      method: 'POST',
      pattern: '/v1/OnlineOrders/blocks/remove',
      needs: MANAGE,
      run({ business, body }) {
        const phone = textOf(body.phone).replace(/\D/g, '');
        const blockedPhones = phone === '' ? [] : business.intake.blockedPhones.filter((blocked) => blocked !== phone);
        business.intake = { ...business.intake, blockedPhones };
        return success({ data: { blocked: blockedPhones.length } });
      },
    },
  ];
}
