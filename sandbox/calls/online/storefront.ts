// The page on which customers place their orders: its settings, its QR code, and the menu on the shop's television.

import { type JsonRecord, parse, recordOf } from '../../../src/rules/values.ts';
import { photoAddress } from '../../rows/catalogRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, Stored } from '../../state/records.ts';
import { isPaused } from '../../trade/onlineOrders.ts';
import { openingAt } from '../../trade/storeHours.ts';
import { textOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';

const STORE_PATH = '/store'; // on this server: the till opens other addresses only if the owner allows them
const EDIT = ['ACCESS_BUSINESS_EDIT'] as const;
const FIXED = 1; // a discount as an amount, not a percentage

const STANDARD_CODE: JsonRecord = Object.freeze({
  fg: '#1d2321',
  bg: '#ffffff',
  dots: 'square',
  corners: 'square',
  logo: false,
  cta: 'Scan to order',
  poster: 'green',
});

const STANDARD_TV: JsonRecord = Object.freeze({
  design: 1,
  color: '',
  theme: 'dark',
  speed: 8,
  effect: 'fade',
  showPrice: true,
  showDesc: true,
  showQr: true,
  showOffer: true,
  showClock: true,
  showNext: true,
  skipSoldOut: true,
  skipNoPhoto: false,
  categoryIds: null,
  message: '',
  lang: '',
});

const slugOf = ({ storefront }: Business) => textOf(storefront.slug).trim();
const codeOf = ({ storefront }: Business) => ({ ...STANDARD_CODE, ...recordOf(parse(storefront.qrDesignJson)) });

/** A store without a name of its own has no address yet. */
function linksOf({ business, origin }: Call): JsonRecord {
  const slug = slugOf(business);
  const storeBaseUrl = origin + STORE_PATH;
  if (slug === '') return { storeBaseUrl };
  const storeUrl = `${storeBaseUrl}/${encodeURIComponent(slug)}`;
  return { storeUrl, tvUrl: `${storeUrl}/tv`, storeBaseUrl };
}

const headOf = (call: Call): JsonRecord => ({
  slug: slugOf(call.business),
  isLive: call.business.storefront.isEnabled === true,
  storeName: call.business.businessName,
  ...linksOf(call),
});

const currencyOf = ({ settings }: Business) => {
  const currency = settings['GENERAL.CURRENCYSYMBOL'] ?? 'INR';
  return currency === 'INR' ? '₹' : currency;
};

export function storefrontCalls(cloud: Cloud): Endpoint[] {
  const settings = (call: Call) => success({ data: { ...call.business.storefront, ...linksOf(call) } });
  const code = (call: Call) => success({ data: { ...headOf(call), qr: codeOf(call.business) } });
  const television = (call: Call) =>
    success({
      data: {
        ...headOf(call),
        available: true,
        qr: codeOf(call.business),
        currencySymbol: currencyOf(call.business),
        tv: call.business.tvDisplay ?? STANDARD_TV,
      },
    });

  function discountOf({ businessId, fields }: Stored<'product'>): number {
    const discount = cloud.tables.discount.byUuid(businessId, fields.discountUuid ?? '')?.fields;
    if (!discount?.isActive) return 0;
    return discount.type === FIXED ? discount.value : (fields.sellingPrice * discount.value) / 100;
  }

  const productOf = (item: Stored<'product'>, origin: string): JsonRecord => ({
    productId: item.id,
    categoryId: cloud.tables.category.idOfUuid(item.businessId, item.fields.categoryUuid ?? '') ?? 0,
    title: item.fields.title,
    description: item.fields.description,
    photo: photoAddress(item.fields.photo, origin) ?? '',
    price: item.fields.sellingPrice,
    discount: discountOf(item),
    checkStock: item.fields.trackStock,
    availableQuantity: item.fields.stockInHand,
  });

  return [
    { method: 'GET', pattern: '/v3/Storefront/Settings', run: settings },
    {
      method: 'POST',
      pattern: '/v3/Storefront/Settings',
      needs: EDIT,
      run(call) {
        const slug = textOf(call.body.slug).trim().toLowerCase();
        const others = [...cloud.businesses.values()].filter(({ businessId }) => businessId !== call.business.businessId);
        if (slug !== '' && others.some((other) => slugOf(other).toLowerCase() === slug)) {
          return refuse('This store link is already taken.');
        }
        call.business.storefront = { ...call.business.storefront, ...call.body };
        return settings(call);
      },
    },
    { method: 'GET', pattern: '/v3/Storefront/QrDesign', run: code },
    {
      method: 'POST',
      pattern: '/v3/Storefront/QrDesign',
      needs: EDIT,
      run(call) {
        const { business, query, body } = call;
        const qrDesignJson = query.get('reset') === 'true' ? null : JSON.stringify({ ...codeOf(business), ...body });
        business.storefront = { ...business.storefront, qrDesignJson };
        return code(call);
      },
    },
    { method: 'GET', pattern: '/v3/Storefront/TvDisplay', run: television },
    {
      method: 'POST',
      pattern: '/v3/Storefront/TvDisplay',
      needs: EDIT,
      run(call) {
        call.business.tvDisplay = call.query.get('reset') === 'true' ? STANDARD_TV : { ...STANDARD_TV, ...call.body };
        return television(call);
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Storefront/Preview',
      run({ business, origin, at }) {
        const { category, product } = cloud.tables;
        const { themeColor, hoursJson } = business.storefront;
        const lines = parse(hoursJson);
        const opening = openingAt(Array.isArray(lines) ? lines.map(String) : [], business.timeZone, at);
        return success({
          data: {
            store: {
              name: business.businessName,
              logo: '',
              icon: '',
              themeColor,
              announcement: textOf(business.storefront.about),
              ...opening,
              open: opening.open && business.storefront.isEnabled === true && !isPaused(business.intake, at),
            },
            features: { label: business.storefront.storePageLabel ?? 0 },
            categories: [
              { id: 'all', name: 'All' },
              ...category.all(business.businessId).map(({ id, fields }) => ({ categoryId: id, categoryName: fields.name })),
            ],
            products: product.all(business.businessId).map((item) => productOf(item, origin)),
          },
        });
      },
    },
  ];
}
