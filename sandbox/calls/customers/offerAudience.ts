// The customers to whom the shop may send an offer: those with a phone number, page by page.

import { whatsAppNumberOf } from '../../../src/rules/shop/customers/whatsAppNumber.ts';
import { dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import { idOf, textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { pageOf, success } from '../replies.ts';

const PAGE_SIZE = 50;
const monthAndDay = (day: string) => day.slice(5, 10);

export const offerAudienceCalls = (cloud: Cloud): Endpoint[] => [
  {
    method: 'GET',
    pattern: '/v1/Customers/Offers/Audience',
    needs: ['ACCESS_CUSTOMER_VIEW'],
    run({ business, query, at }) {
      const today = monthAndDay(dayFormatter(business.timeZone)(at));
      const wanted = idOf(query.get('customerId'));
      const search = textOf(query.get('search')).toLowerCase();
      const birthdaysOnly = query.get('filter') === 'birthdaysToday';

      const found = cloud.tables.customer
        .all(business.businessId)
        .map(({ id, fields }) => ({
          customerId: id,
          name: fields.displayName,
          phone: fields.mobileNumber && `+${fields.mobileNumberCountryCode} ${fields.mobileNumber}`,
          waNumber: whatsAppNumberOf(fields.mobileNumberCountryCode, fields.mobileNumber),
          optedOut: fields.whatsappOptOut,
          birthdayToday: fields.dob !== null && monthAndDay(fields.dob) === today,
        }))
        .filter(({ customerId, name, phone, birthdayToday }) => {
          if (wanted !== 0) return customerId === wanted;
          return (!birthdaysOnly || birthdayToday) && `${name} ${phone.replace(/\D/g, '')}`.toLowerCase().includes(search);
        })
        .sort((one, other) => one.name.localeCompare(other.name));
      const reachable = found.filter(({ waNumber }) => waNumber !== '');
      const shown = wanted === 0 ? reachable : found; // a customer who was asked for by id is listed even without a number
      const { rows, info } = pageOf(shown, { page: query.get('page'), pageSize: query.get('pageSize') ?? PAGE_SIZE });
      return success({
        data: {
          items: rows,
          total: shown.length,
          withPhone: reachable.length,
          skippedNoPhone: found.length - reachable.length,
          optedOut: reachable.filter(({ optedOut }) => optedOut).length,
          hasMore: info.page < info.totalPages,
          shopName: business.businessName,
          storeSlug: textOf(business.storefront.slug),
        },
      });
    },
  },
];
