// Products and their stock.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { isUuid, type JsonRecord, numberOf, recordsOf, utcMsOf } from '../../../src/rules/values.ts';
import { productDetailRow, productListRow } from '../../rows/productRows.ts';
import { stockRows } from '../../rows/stockRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type Product, type Stored, Way } from '../../state/records.ts';
import { flagOf, idOf, textOf, textOrNull } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { fieldRefusal, notFound, pageOf, refuse, success } from '../replies.ts';
import { ALREADY_THERE, badUuid, repeated } from '../uploads.ts';

const EDIT = ['ACCESS_PRODUCT_EDIT'] as const;
const uuidsOf = (value: unknown) => (Array.isArray(value) ? value.map(textOf).filter(isUuid) : []);

export function productCalls(cloud: Cloud): Endpoint[] {
  const seesCost = ({ user }: Call) => mayAny(cloud, user, ['ACCESS_PRODUCT_COST_VIEW']);

  const pictureOf = (body: JsonRecord, old: Product | undefined): string | null => {
    const image = textOf(body.image);
    if (flagOf(body.removePhoto)) return null;
    if (image === '') return old?.photo ?? null;
    const name = `${cloud.nextUuid()}${textOf(body.imageExtension) || '.png'}`;
    cloud.pictures.set(name, image);
    return name;
  };

  const fieldsOf = (call: Call, old: Product | undefined): Product => {
    const { body } = call;
    return {
      title: textOf(body.title),
      localName: old?.localName ?? '',
      description: textOf(body.description),
      soldBy: numberOf(body.soldBy),
      categoryUuid: textOrNull(body.categoryId),
      discountUuid: textOrNull(body.discountId),
      taxUuids: flagOf(body.isTaxFree) ? uuidsOf(body.listTaxes) : [], // despite its name, `true` means that taxes apply
      modifierUuids: uuidsOf(body.listModifiers),
      trackStock: flagOf(body.trackStock),
      barCode: textOrNull(body.barCode),
      skuCode: textOrNull(body.skuCode),
      // A user who may not see the purchase price doesn't send it either, so the old one is kept.
      purchasePrice: old && !seesCost(call) ? old.purchasePrice : numberOf(body.purchasePrice),
      sellingPrice: numberOf(body.sellingPrice),
      stockInHand: old ? old.stockInHand : numberOf(body.openingStockQty),
      lowStockReminder: numberOf(body.lowStockReminder),
      preventSaleWhenOutOfStock: flagOf(body.preventSaleWhenOutOfStock),
      photoDisplayType: numberOf(body.photoDisplayType),
      color: textOrNull(body.color),
      photoShape: numberOf(body.photoShape) || 1,
      photo: pictureOf(body, old),
      unitId: idOf(body.unitId) || null,
    };
  };

  const refusalOf = ({ business, body }: Call, own: Stored<'product'> | undefined): Reply | null => {
    const title = textOf(body.title);
    if (title === '') return fieldRefusal('title', 'Product name is required');
    const isTaken = cloud.tables.product
      .all(business.businessId)
      .some(({ id, fields }) => id !== own?.id && fields.title.toLowerCase() === title.toLowerCase());
    if (isTaken) return refuse(`An item named '${title}' already exists.`);
    // An old product without a code may stay without one.
    const lacks = (setting: string, code: unknown, oldCode: string | null | undefined) =>
      flagOf(business.settings[setting]) && textOf(code) === '' && (!own || Boolean(oldCode));
    if (lacks('GENERAL.BARCODEREQUIRED', body.barCode, own?.fields.barCode)) {
      return refuse('Barcode is required.', { reason: 'barcodeRequired' });
    }
    if (lacks('GENERAL.SKUCODEREQUIRED', body.skuCode, own?.fields.skuCode)) {
      return refuse('SKU code is required.', { reason: 'skuRequired' });
    }
    return null;
  };

  const detail = (call: Call, product: Stored<'product'>) =>
    success({ product: productDetailRow(cloud, product, call.origin, seesCost(call)) });

  return [
    {
      method: 'GET',
      pattern: '/v3/Product/Get/:id',
      run(call) {
        const product = cloud.tables.product.byId(call.business.businessId, idOf(call.params.id));
        return product ? detail(call, product) : notFound();
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Product/listM',
      run(call) {
        const { business, body, origin } = call;
        const { businessId } = business;
        const title = textOf(body.title).toLowerCase();
        const categoryId = idOf(body.categoryId);
        const category = cloud.tables.category.byId(businessId, categoryId);
        const found = cloud.tables.product
          .all(businessId)
          .filter(
            ({ fields }) =>
              (title === '' || fields.title.toLowerCase().includes(title)) &&
              (categoryId === 0 || (category !== undefined && fields.categoryUuid === category.uuid)),
          )
          .sort((a, b) => b.id - a.id);
        const { rows, info } = pageOf(found, body);
        return success({ data: rows.map((product) => productListRow(product, origin, seesCost(call))), info });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Product/Stats',
      run({ business }) {
        const products = cloud.tables.product.all(business.businessId).map(({ fields }) => fields);
        const tracked = products.filter(({ trackStock }) => trackStock);
        const outOfStock = tracked.filter(({ stockInHand }) => stockInHand <= 0).length;
        const lowStock = tracked.filter(
          ({ stockInHand, lowStockReminder }) => stockInHand > 0 && stockInHand <= lowStockReminder,
        ).length;
        const stats = {
          total: products.length,
          inStock: tracked.length - outOfStock - lowStock,
          lowStock,
          outOfStock,
          notTracked: products.length - tracked.length,
        };
        return success({ stats });
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Product/Create',
      entity: 'product',
      needs: ['ACCESS_PRODUCT_CREATE'],
      run(call) {
        const { business, author, body, user, at } = call;
        const { businessId } = business;
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const stored = cloud.tables.product.byUuid(businessId, uuid);
        if (stored) return repeated(cloud, () => detail(call, stored));
        if (cloud.tables.product.idOfUuid(businessId, uuid) !== undefined) return refuse(ALREADY_THERE);
        const refused = refusalOf(call, undefined);
        if (refused) return refused;
        const fields = fieldsOf(call, undefined);
        const product = cloud.tables.product.add({ id: cloud.nextId('product'), uuid, businessId, fields }, author);
        if (fields.trackStock && fields.stockInHand !== 0) {
          const move = {
            productId: product.id,
            type: Way.In,
            quantity: fields.stockInHand,
            reason: 'Opening stock',
            userId: user.userId,
            movedAt: at,
          };
          cloud.tables.stockMove.add({ id: cloud.nextId('stockMove'), uuid: cloud.nextUuid(), businessId, fields: move }, author);
        }
        return detail(call, product);
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Product/Update',
      entity: 'product',
      needs: EDIT,
      run(call) {
        const product = cloud.tables.product.byId(call.business.businessId, idOf(call.body.serverId));
        if (!product) return notFound();
        const refused = refusalOf(call, product);
        if (refused) return refused;
        cloud.tables.product.change(product, fieldsOf(call, product.fields), call.author);
        return detail(call, product);
      },
    },
    {
      method: 'DELETE',
      pattern: '/v3/Product/Delete',
      entity: 'product',
      needs: ['ACCESS_PRODUCT_DELETE'],
      run({ business, author, body }) {
        const product = cloud.tables.product.byId(business.businessId, idOf(body.serverId));
        if (!product) return notFound();
        cloud.tables.product.remove(product, author);
        return success({ details: { id: product.id } });
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Product/AddStockInStockOut',
      needs: EDIT,
      run({ business: { businessId }, user, author, body, at }) {
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        if (cloud.tables.stockMove.byUuid(businessId, uuid)) return repeated(cloud, () => success());
        const product = cloud.tables.product.byUuid(businessId, textOf(body.productUUId));
        if (!product) return notFound();
        const quantity = roundMoney(body.quantity, 3);
        if (quantity <= 0) return fieldRefusal('quantity', 'Please enter a valid quantity greater than 0');
        const type = numberOf(body.type) === Way.In ? Way.In : Way.Out;
        const stockInHand = roundMoney(product.fields.stockInHand + (type === Way.In ? quantity : -quantity), 3);
        cloud.tables.product.change(product, { stockInHand }, author);
        const movedAt = utcMsOf(body.movementDate) || at;
        const move = { productId: product.id, type, quantity, reason: textOf(body.reason), userId: user.userId, movedAt };
        cloud.tables.stockMove.add({ id: cloud.nextId('stockMove'), uuid, businessId, fields: move }, author);
        return success();
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Product/LocalName',
      needs: EDIT,
      run({ business, author, body }) {
        for (const { productId, localName } of recordsOf(body.items)) {
          const product = cloud.tables.product.byId(business.businessId, idOf(productId));
          if (product) cloud.tables.product.change(product, { localName: textOf(localName) }, author);
        }
        return success();
      },
    },
    {
      method: 'POST',
      pattern: '/v1/Report/StockTimeline',
      needs: ['ACCESS_PRODUCT_VIEW'],
      run({ business, body }) {
        const product = cloud.tables.product.byId(business.businessId, idOf(body.productId));
        if (!product) return notFound();
        const { rows, info } = pageOf(stockRows(cloud, product, textOf(body.fromDate), textOf(body.toDate)), body);
        return success({ data: rows, info });
      },
    },
  ];
}
