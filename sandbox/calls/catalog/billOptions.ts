// What can be put on a bill besides products: categories, taxes, discounts, modifier groups, extra charges and payment types. All
// but the payment types are saved in the same way, so one function makes their create, update and delete calls.

import type { RightWord } from '../../../src/contracts/rights.ts';
import { isUuid, type JsonRecord, numberOf, recordsOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Category, Discount, ExtraCharge, Modifier, Product, Tax } from '../../state/records.ts';
import type { Item, Table } from '../../state/table.ts';
import { flagOf, idOf, textOf } from '../../values.ts';
import type { Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';
import { badUuid, repeated } from '../uploads.ts';

interface Option<F> {
  /** Its word in the paths, such as "Category". */
  readonly name: string;
  /** Its word in the permission codes. */
  readonly code: RightWord;
  readonly table: () => Table<F>;
  readonly read: (body: JsonRecord, old: F | undefined) => F;
  /** Names what still uses the record, or returns null. */
  readonly user?: (item: Item<F>) => string | null;
}

const nameRefusal = (): Reply => fieldRefusal('name', 'Name is required');
const idReply = (id: number) => success({ details: { id } });

function optionCalls<F>(cloud: Cloud, { name, code, table, read, user }: Option<F>): Endpoint[] {
  return [
    {
      method: 'POST',
      pattern: `/v3/${name}/Create`,
      needs: [`ACCESS_${code}_CREATE`],
      run({ business: { businessId }, author, body }) {
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const id = table().idOfUuid(businessId, uuid);
        if (id !== undefined) return repeated(cloud, () => idReply(id));
        if (textOf(body.name) === '') return nameRefusal();
        return idReply(table().add({ id: cloud.nextId(name), uuid, businessId, fields: read(body, undefined) }, author).id);
      },
    },
    {
      method: 'PUT',
      pattern: `/v3/${name}/Update`,
      needs: [`ACCESS_${code}_EDIT`],
      run({ business, author, body }) {
        const item = table().byId(business.businessId, idOf(body.serverId));
        if (!item) return notFound();
        if (textOf(body.name) === '') return nameRefusal();
        table().change(item, read(body, item.fields), author);
        return idReply(item.id);
      },
    },
    {
      method: 'DELETE',
      pattern: `/v3/${name}/Delete`,
      needs: [`ACCESS_${code}_DELETE`],
      run({ business, author, body }) {
        const item = table().byId(business.businessId, idOf(body.serverId));
        if (!item) return notFound();
        const needed = user?.(item) ?? null;
        if (needed !== null) return refuse(`Still used by "${needed}".`);
        table().remove(item, author);
        return idReply(item.id);
      },
    },
  ];
}

export function billOptionCalls(cloud: Cloud): Endpoint[] {
  const productWith = (businessId: number, uses: (product: Product) => boolean) =>
    cloud.tables.product.all(businessId).find(({ fields }) => uses(fields))?.fields.title ?? null;

  const categories: Option<Category> = {
    name: 'Category',
    code: 'CATEGORY',
    table: () => cloud.tables.category,
    read: (body, old) => ({ name: textOf(body.name), color: textOf(body.color) || (old?.color ?? 'green') }),
    user: ({ businessId, uuid }) => productWith(businessId, (product) => product.categoryUuid === uuid),
  };
  const taxes: Option<Tax> = {
    name: 'Tax',
    code: 'TAX',
    table: () => cloud.tables.tax,
    read: (body) => ({ name: textOf(body.name), type: numberOf(body.type), percentage: numberOf(body.percentage) }),
    user: ({ businessId, uuid }) => productWith(businessId, (product) => product.taxUuids.includes(uuid)),
  };
  const discounts: Option<Discount> = {
    name: 'Discount',
    code: 'DISCOUNT',
    table: () => cloud.tables.discount,
    read: (body, old) => ({
      name: textOf(body.name),
      type: numberOf(body.type),
      value: numberOf(body.value),
      isActive: old?.isActive ?? true,
    }),
    user: ({ businessId, uuid }) => productWith(businessId, (product) => product.discountUuid === uuid),
  };
  const modifiers: Option<Modifier> = {
    name: 'Modifier',
    code: 'MODIFIER',
    table: () => cloud.tables.modifier,
    read: (body) => ({
      name: textOf(body.name),
      modifierItem: recordsOf(body.modifierItem).map((choice, position) => ({
        uuid: textOf(choice.uuid) || cloud.nextUuid(),
        serverId: idOf(choice.serverId) || cloud.nextId('modifierChoice'),
        name: textOf(choice.name),
        price: numberOf(choice.price),
        position,
      })),
    }),
    user: ({ businessId, uuid }) => productWith(businessId, (product) => product.modifierUuids.includes(uuid)),
  };
  const extraCharges: Option<ExtraCharge> = {
    name: 'OtherCharges',
    code: 'OTHERCHARESONBILL',
    table: () => cloud.tables.extraCharge,
    read: (body) => ({
      name: textOf(body.name),
      type: numberOf(body.type),
      value: numberOf(body.value),
      defaultAddToBill: flagOf(body.defaultAddToBill),
    }),
  };

  return [
    ...optionCalls(cloud, categories),
    ...optionCalls(cloud, taxes),
    ...optionCalls(cloud, discounts),
    ...optionCalls(cloud, modifiers),
    ...optionCalls(cloud, extraCharges),
    ...paymentTypeCalls(cloud),
  ];
}

/** Payment types have no uuid. The built-in ones belong to every business, and can't be changed or deleted. */
function paymentTypeCalls(cloud: Cloud): Endpoint[] {
  const own = (businessId: number, id: unknown) => {
    const type = cloud.tables.paymentType.byId(businessId, idOf(id));
    return type && !type.fields.isDefault ? type : undefined;
  };
  return [
    {
      method: 'POST',
      pattern: '/v3/PaymentType/Create',
      needs: ['ACCESS_PAYMENTTYPE_CREATE'],
      run({ business: { businessId }, author, body }) {
        const name = textOf(body.name);
        if (name === '') return nameRefusal();
        const fields = { name, isActive: body.status !== false, isDefault: false };
        const type = { id: cloud.nextId('paymentType'), uuid: cloud.nextUuid(), businessId, fields };
        return idReply(cloud.tables.paymentType.add(type, author).id);
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/PaymentType/Update',
      needs: ['ACCESS_PAYMENTTYPE_EDIT'],
      run({ business, author, body }) {
        const type = own(business.businessId, body.paymentTypeId);
        if (!type) return refuse('This payment type cannot be changed.');
        if (textOf(body.name) === '') return nameRefusal();
        cloud.tables.paymentType.change(type, { name: textOf(body.name), isActive: body.status !== false }, author);
        return idReply(type.id);
      },
    },
    {
      method: 'DELETE',
      pattern: '/v3/PaymentType/Delete',
      needs: ['ACCESS_PAYMENTTYPE_DELETE'],
      run({ business, author, body }) {
        const type = own(business.businessId, body.paymentTypeId);
        if (!type) return refuse('This payment type cannot be deleted.');
        cloud.tables.paymentType.remove(type, author);
        return idReply(type.id);
      },
    },
  ];
}
