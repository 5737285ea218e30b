// The way of a product to the server. An update replaces all that stands there, and an answer may get lost after the product has arrived: then
// the next press must neither make it twice nor leave out what was corrected since.

import type { ProductDetail } from '../../../../contracts/records.ts';
import { ApiErrorType } from '../../../../contracts/requests.ts';
import { localNameChange } from '../../../../rules/shop/products/localName.ts';
import { isRecord, type JsonRecord, text } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { CatalogCalls } from '../../../base/api/catalog.ts';
import { isThereAlready } from '../../../base/api/refusal.ts';
import { productIn } from '../../../base/products/keptProducts.ts';
import type { Shop } from '../../../base/shop.ts';
import { productBodyOf } from './productBody.ts';
import type { ProductPicture, ProductValues } from './productValues.ts';

export interface ProductWriterDeps extends Pick<Shop, 'dates' | 'newUuid' | 'log'> {
  readonly catalog: Pick<CatalogCalls, 'getWholeProduct' | 'createProduct' | 'updateProduct' | 'saveLocalName'>;
}

export interface ProductWriter {
  /** `product`: as it is stored; null for a new one. Gives the server's id, and throws when it was refused. */
  write(values: ProductValues, picture: ProductPicture, product: ProductDetail | null): Promise<unknown>;
  /** Why it was not written, in the words of whoever refused; null when it was, or needn't be. */
  writeLocalName(serverId: unknown, localName: string, oldName: unknown): Promise<string | null>;
}

/** After these nothing can have arrived. */
const NOT_TAKEN: ReadonlySet<ApiErrorType> = new Set([
  ApiErrorType.BUSINESS_ERROR,
  ApiErrorType.VALIDATION_ERROR,
  ApiErrorType.NEEDS_INTERNET,
]);

export function createProductWriter({ catalog, dates, newUuid, log }: ProductWriterDeps): ProductWriter {
  let uuid = newUuid(); // of a new product, for all tries
  let mayBeThere = false; // a try got no answer

  async function create(body: JsonRecord): Promise<unknown> {
    const reply = await catalog.createProduct({ ...body, uuid }).catch((error: unknown) => {
      if (isThereAlready(error)) uuid = newUuid(); // from now on its name is taken, and the server says so
      mayBeThere ||= !(error instanceof ApiError && NOT_TAKEN.has(error.type));
      throw error;
    });
    const made = isRecord(reply.product) ? reply.product : {};
    const serverId = made.serverId ?? made.id ?? (isRecord(reply.data) ? reply.data.serverId : null);
    if (mayBeThere && made.uuid === uuid) await catalog.updateProduct({ ...body, serverId, uuid });
    return serverId;
  }

  /** The record that this computer keeps has none, and an empty one would take the server's away. */
  async function withDescription(values: ProductValues, product: ProductDetail): Promise<ProductValues> {
    if (product.description != null || values.description.trim() !== '') return values;
    const whole = productIn(await catalog.getWholeProduct(String(product.serverId)));
    return { ...values, description: text(whole?.description) ?? '' };
  }

  return Object.freeze<ProductWriter>({
    async write(values, picture, product) {
      const bodyOf = (typed: ProductValues) => productBodyOf(typed, picture, product, dates.nowUtcStamp());
      if (product === null) return create(bodyOf(values));
      const { serverId } = product;
      await catalog.updateProduct({ ...bodyOf(await withDescription(values, product)), serverId, uuid: product.uuid });
      return serverId;
    },
    async writeLocalName(serverId, localName, oldName) {
      const due = localNameChange(serverId, localName, oldName);
      if (!due || !('body' in due)) return null;
      try {
        await catalog.saveLocalName({ ...due.body });
        return null;
      } catch (error) {
        log('product.localNameNotSaved', { error: String(error) });
        return error instanceof Error ? error.message : '';
      }
    },
  });
}
