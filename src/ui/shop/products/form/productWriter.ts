// Sends a product to the server. An update replaces the whole record there, and an answer may get lost although the product has arrived: the
// next attempt must then neither create it twice nor lose what was corrected since.

import { ApiErrorType } from '../../../../contracts/requests.ts';
import { localNameChange } from '../../../../rules/shop/products/localName.ts';
import { type WholeProduct, wholeProductOf } from '../../../../rules/shop/products/wholeProduct.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { CatalogCalls } from '../../../base/api/catalog.ts';
import { isThereAlready } from '../../../base/api/refusal.ts';
import { laidOver } from '../../../base/changedFields.ts';
import type { Shop } from '../../../base/shop.ts';
import { productBodyOf } from './productBody.ts';
import { type ProductPicture, type ProductValues, pictureOf, valuesOf } from './productValues.ts';

export interface ProductWriterDeps extends Pick<Shop, 'money' | 'dates' | 'newUuid' | 'log'> {
  readonly catalog: Pick<CatalogCalls, 'getWholeProduct' | 'createProduct' | 'updateProduct' | 'saveProductLocalName'>;
}

export interface ProductWriter {
  /** `product`: as it is stored; null for a new one. Resolves to the server's id, and throws when the product was refused. */
  write(values: ProductValues, picture: ProductPicture, product: WholeProduct | null): Promise<number | null>;
  /** Resolves to the words of the refusal, or to null when the name was saved or has not changed. */
  writeLocalName(serverId: number | null, localName: string, oldName: string): Promise<string | null>;
}

/** After one of these errors, the product can't have arrived. */
const NOT_TAKEN: ReadonlySet<ApiErrorType> = new Set([
  ApiErrorType.BUSINESS_ERROR,
  ApiErrorType.VALIDATION_ERROR,
  ApiErrorType.NEEDS_INTERNET,
]);

/** The start of a form that was opened without a scanned code. */
const NOTHING_GIVEN = Object.freeze({ barcode: '', turnOnTracking: false });

export function createProductWriter({ catalog, money, dates, newUuid, log }: ProductWriterDeps): ProductWriter {
  let uuid = newUuid(); // the uuid of a new product, the same for all attempts
  let mayBeThere = false; // true once an attempt got no answer

  async function create(body: JsonRecord): Promise<number | null> {
    const made = await catalog.createProduct({ ...body, uuid }).catch((error: unknown) => {
      if (isThereAlready(error)) uuid = newUuid(); // under a new uuid, the server says that the name is taken
      mayBeThere ||= !(error instanceof ApiError && NOT_TAKEN.has(error.type));
      throw error;
    });
    const serverId = made?.serverId ?? null;
    if (mayBeThere && made?.uuid === uuid) await catalog.updateProduct({ ...body, serverId, uuid });
    return serverId;
  }

  /** Lays only what was changed here over the server's present record: another till may have set a price since. */
  async function update(values: ProductValues, picture: ProductPicture, product: WholeProduct): Promise<number | null> {
    const { serverId, uuid } = product;
    const now = wholeProductOf(await catalog.getWholeProduct(String(serverId)));
    if (!now) throw new Error('Only a part of the product is known');
    const valuesIn = (one: WholeProduct) => valuesOf(one, { ...NOTHING_GIVEN, decimals: money.getMoneyDecimals() });
    const typed = laidOver(values, valuesIn(product), valuesIn(now), [['isTaxed', 'taxIds']]);
    const isOldPicture = picture.chosen === null && !picture.isRemoved;
    const body = productBodyOf(typed, isOldPicture ? pictureOf(now) : picture, dates.nowUtcStamp());
    await catalog.updateProduct({ ...body, serverId, ...(uuid && { uuid }) });
    return serverId;
  }

  return Object.freeze<ProductWriter>({
    write: (values, picture, product) =>
      product ? update(values, picture, product) : create(productBodyOf(values, picture, dates.nowUtcStamp())),
    async writeLocalName(serverId, localName, oldName) {
      const due = localNameChange(serverId, localName, oldName);
      if (!due || !('body' in due)) return null;
      try {
        await catalog.saveProductLocalName({ ...due.body });
        return null;
      } catch (error) {
        log('product.localNameNotSaved', { error: String(error) });
        return error instanceof Error ? error.message : '';
      }
    },
  });
}
