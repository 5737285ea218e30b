// The products of the shop, and how they are changed. Screens that keep a list of products for a while compare `catalogVersion` to learn
// whether the list still holds.

import { readAddedMenu } from '../../../rules/shop/products/addedMenu.ts';
import {
  readCategory,
  readCharge,
  readDiningOption,
  readDiscount,
  readModifier,
  readTax,
  readUnit,
} from '../../../rules/shop/products/optionRecords.ts';
import { type Product, readProduct } from '../../../rules/shop/products/productRecord.ts';
import { type ItemTimelineEntry, readTimelineEntry } from '../../../rules/shop/products/timelineEntry.ts';
import { isRecord, type JsonRecord, numberOf, recordOf } from '../../../rules/values.ts';
import { type ListInfo, listIn, listInfoIn } from './answer.ts';
import { type ApiClient, type ApiParams, WHOLE } from './apiClient.ts';

export type CatalogCalls = ReturnType<typeof createCatalogCalls>;

type Id = string | number;

export interface ProductPage {
  readonly rows: readonly Product[];
  /** Null when the answer holds no totals. */
  readonly info: ListInfo | null;
}

/** The number of products, in all and by state. */
export type CatalogStats = Awaited<ReturnType<CatalogCalls['getProductStats']>>;

export interface StockTimelinePage {
  readonly entries: readonly ItemTimelineEntry[];
  readonly totalPages: number;
}

export function createCatalogCalls({ apiGet, apiPost, apiPut, apiDelete }: ApiClient) {
  let version = 0;

  async function changing(write: Promise<JsonRecord>): Promise<JsonRecord> {
    const reply = await write;
    version += 1;
    return reply;
  }

  /** These lists come whole, not in pages. */
  const listBy =
    <Thing>(path: Parameters<typeof apiGet>[0], read: (record: JsonRecord) => Thing) =>
    async (params?: ApiParams): Promise<readonly Thing[]> =>
      listIn(await apiGet(path, params), read);

  function productIn({ product, data }: JsonRecord): Product | null {
    const record = product ?? data;
    return isRecord(record) ? readProduct(record) : null;
  }

  const readOne = async (id: Id, params?: ApiParams) => productIn(await apiGet(`/v3/Product/Get/${id}`, params));

  return Object.freeze({
    /** Rises with every change made here: a list loaded under an older version has to be loaded again. */
    catalogVersion: () => version,
    /** Called when products have changed without the calls below: at another till, or by a refund. */
    bumpCatalogVersion() {
      version += 1;
    },

    /** This computer answers the lists below. Before that, this call gives the server a few seconds to send what was changed elsewhere. */
    pullChanges: () => apiPost('/v1/Desktop/Changes/Pull'),

    listProducts: listBy('/v3/Product/list', readProduct),
    async listProductsPaged(filter: JsonRecord): Promise<ProductPage> {
      const reply = await apiPost('/v3/Product/listM', filter);
      return { rows: listIn(reply, readProduct), info: listInfoIn(reply) };
    },
    async getProductStats() {
      const { stats } = await apiGet('/v3/Product/Stats');
      const { total, inStock, lowStock, outOfStock, notTracked } = recordOf(stats);
      return {
        total: numberOf(total),
        inStock: numberOf(inStock),
        lowStock: numberOf(lowStock),
        outOfStock: numberOf(outOfStock),
        notTracked: numberOf(notTracked),
      };
    },
    /** With all fields, also those that a list leaves out; null when the answer holds no product. */
    getProduct: (id: Id) => readOne(id),
    getWholeProduct: (id: Id) => readOne(id, WHOLE),
    /** Returns the product as the server has stored it. */
    createProduct: async (product: JsonRecord) => productIn(await changing(apiPost('/v3/Product/Create', product))),
    updateProduct: (product: JsonRecord) => changing(apiPut('/v3/Product/Update', product)),
    deleteProduct: (product: JsonRecord) => changing(apiDelete('/v3/Product/Delete', product)),
    async fetchStockTimeline(filter: JsonRecord): Promise<StockTimelinePage> {
      const reply = await apiPost('/v1/Report/StockTimeline', filter);
      const totalPages = numberOf(recordOf(reply.info).totalPages) || numberOf(reply.totalPages) || 1;
      return { entries: listIn(reply, readTimelineEntry), totalPages };
    },
    addStockMovement: (movement: JsonRecord) => changing(apiPost('/v3/Product/AddStockInStockOut', movement)),
    saveProductLocalName: (name: JsonRecord) => changing(apiPost('/v3/Product/LocalName', name)),
    /** New items, with their categories and opening stocks. */
    addMenu: async (rows: readonly object[]) => readAddedMenu((await changing(apiPost('/v3/Menu/ImportSave', { rows }))).data),
    listUnits: listBy('/v1/list/Unit', readUnit),
    listDiningOptions: listBy('/v3/list/DiningOption', readDiningOption),

    listCategories: listBy('/v3/Category/list', readCategory),
    createCategory: (category: JsonRecord) => changing(apiPost('/v3/Category/Create', category)),
    updateCategory: (category: JsonRecord) => changing(apiPut('/v3/Category/Update', category)),
    deleteCategory: (category: JsonRecord) => changing(apiDelete('/v3/Category/Delete', category)),

    listDiscounts: listBy('/v3/Discount/list', readDiscount),
    createDiscount: (discount: JsonRecord) => changing(apiPost('/v3/Discount/Create', discount)),
    updateDiscount: (discount: JsonRecord) => changing(apiPut('/v3/Discount/Update', discount)),
    deleteDiscount: (discount: JsonRecord) => changing(apiDelete('/v3/Discount/Delete', discount)),

    listModifiers: listBy('/v3/Modifier/list', readModifier),
    createModifier: (modifier: JsonRecord) => changing(apiPost('/v3/Modifier/Create', modifier)),
    updateModifier: (modifier: JsonRecord) => changing(apiPut('/v3/Modifier/Update', modifier)),
    deleteModifier: (modifier: JsonRecord) => changing(apiDelete('/v3/Modifier/Delete', modifier)),

    listOtherCharges: listBy('/v3/OtherCharges/list', readCharge),
    createOtherCharge: (charge: JsonRecord) => changing(apiPost('/v3/OtherCharges/Create', charge)),
    updateOtherCharge: (charge: JsonRecord) => changing(apiPut('/v3/OtherCharges/Update', charge)),
    deleteOtherCharge: (charge: JsonRecord) => changing(apiDelete('/v3/OtherCharges/Delete', charge)),

    listTaxes: listBy('/v3/Tax/list', readTax),
    createTax: (tax: JsonRecord) => changing(apiPost('/v3/Tax/Create', tax)),
    updateTax: (tax: JsonRecord) => changing(apiPut('/v3/Tax/Update', tax)),
    deleteTax: (tax: JsonRecord) => changing(apiDelete('/v3/Tax/Delete', tax)),

    /** Payment types count as changes of the catalog, because the billing screens keep them together with the products. */
    createPaymentType: (type: JsonRecord) => changing(apiPost('/v3/PaymentType/Create', type)),
    updatePaymentType: (type: JsonRecord) => changing(apiPut('/v3/PaymentType/Update', type)),
    deletePaymentType: (type: JsonRecord) => changing(apiDelete('/v3/PaymentType/Delete', type)),
  });
}
