// Makes the full record of a product for the product screens and for the stock check before a sale. A pulled product has only the
// uuids of its taxes, modifiers, category and discount; they are looked up here, so that a local answer looks like the server's.

import { Entity, type RecordOf, type RowOf } from '../../../contracts/entities.ts';
import type { ProductDetail, ProductRecord } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord, numberOf, parseRecord, recordsOf, text } from '../../../rules/values.ts';
import { snapshotOf } from '../../db/pullSnapshots.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';

type DetailDeps = Pick<HandlerDeps, 'repo' | 'kv'>;

interface Found<E extends Entity> {
  readonly row: RowOf<E>;
  readonly json: RecordOf[E];
}

function find<E extends Entity>(deps: DetailDeps, entity: E, uuid: string | null): Found<E> | null {
  const row = uuid === null ? undefined : deps.repo.getByUuid(entity, uuid);
  return row && !row.deleted ? { row, json: parseRecord(row.json) } : null;
}

/** A link is a bare uuid or a record that carries one; links to deleted rows are dropped. */
function linked<E extends Entity>(deps: DetailDeps, entity: E, links: unknown): Found<E>[] {
  if (!Array.isArray(links)) return [];
  return links.flatMap((link) => find(deps, entity, text(isRecord(link) ? link.uuid : link)) ?? []);
}

function taxesOf(deps: DetailDeps, product: ProductRecord): JsonRecord[] {
  return linked(deps, Entity.Tax, product.taxes).map(({ row, json }) => ({
    productUUID: product.uuid ?? null,
    uuid: row.uuid,
    name: json.name ?? '',
    type: numberOf(json.type ?? json.approachType),
    price: numberOf(json.percentage ?? json.amount ?? json.price),
  }));
}

function modifiersOf(deps: DetailDeps, product: ProductRecord): JsonRecord[] {
  return linked(deps, Entity.Modifier, product.modifiers).map(({ row, json }) => ({
    productUUID: product.uuid ?? null,
    uuid: row.uuid,
    name: json.name ?? '',
    item: recordsOf(Array.isArray(json.modifierItem) ? json.modifierItem : json.item).map((item) => ({
      uuid: item.uuid ?? null,
      name: item.name ?? '',
      price: numberOf(item.price),
    })),
  }));
}

function categoryOf(deps: DetailDeps, product: ProductDetail): JsonRecord | null {
  const found = find(deps, Entity.Category, text(product.categoryId) ?? text(product.categoryUUId));
  return found && { ...headOf(found), color: found.json.color ?? null };
}

function discountOf(deps: DetailDeps, product: ProductDetail): JsonRecord | null {
  const found = find(deps, Entity.Discount, text(product.discountId) ?? text(product.discountUUId));
  return found && { ...headOf(found), type: numberOf(found.json.type), value: numberOf(found.json.value) };
}

const headOf = ({ row, json }: Found<typeof Entity.Category | typeof Entity.Discount>): JsonRecord => ({
  id: row.serverId ?? json.serverId ?? null,
  uuid: json.uuid ?? row.uuid,
  name: json.name ?? '',
});

function unitOf(deps: DetailDeps, product: ProductRecord, businessId: number): JsonRecord | null {
  const id = numberOf(product.unitId);
  const unit = id > 0 ? snapshotOf(deps, businessId, 'unit').find((known) => Number(known.id) === id) : undefined;
  return unit ? { id, name: unit.name ?? '', code: unit.code ?? '' } : null;
}

/** Fields that the product's record has already are kept as they are. */
export function productDetailOf(deps: DetailDeps, product: ProductDetail, businessId: number): ProductDetail {
  const { categoryUUId, discountUUId } = product;
  const listTaxes = Array.isArray(product.listTaxes) ? product.listTaxes : taxesOf(deps, product);
  return {
    ...(categoryUUId != null && { categoryId: categoryUUId }),
    ...(discountUUId != null && { discountId: discountUUId }),
    category: categoryOf(deps, product),
    discount: discountOf(deps, product),
    ...product,
    listTaxes,
    isTaxFree: product.isTaxFree ?? listTaxes.length > 0, // despite its name, the server sets it when taxes apply
    listModifiers: Array.isArray(product.listModifiers) ? product.listModifiers : modifiersOf(deps, product),
    unit: product.unit ?? unitOf(deps, product, businessId),
  };
}
