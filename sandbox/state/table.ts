// All records of one kind. Uuids and ids are searched within a business, so a uuid of another business counts as unknown. Each
// record stores when each device changed it last, because a till that asks for changes doesn't get its own.

export interface Item<F> {
  readonly id: number;
  readonly uuid: string;
  readonly businessId: number;
  readonly createdAt: number;
  fields: F;
  /** Device id → time of its last change. */
  changes: Record<string, number>;
}

interface Tombstone {
  readonly id: number;
  readonly uuid: string;
  readonly businessId: number;
  readonly changes: Record<string, number>;
}

/** Who changes a record, and when. */
export interface Author {
  readonly device: string;
  readonly at: number;
}

export interface Delta<F> {
  readonly upsert: readonly Item<F>[];
  readonly delete: readonly number[];
}

export interface TableDump<F> {
  readonly items: readonly Item<F>[];
  readonly deleted: readonly Tombstone[];
}

export interface Table<F> {
  /** In the order of their making. */
  all(businessId: number): Item<F>[];
  /** All records with this value; fast for an indexed field. */
  where<K extends keyof F>(businessId: number, field: K, value: F[K]): Item<F>[];
  byUuid(businessId: number, uuid: string): Item<F> | undefined;
  byId(businessId: number, id: number): Item<F> | undefined;
  /** The id of the record with this uuid, even if it was deleted: its uuid can't be used again. */
  idOfUuid(businessId: number, uuid: string): number | undefined;
  /** Whether a record of this id was here and is deleted. */
  isDeleted(businessId: number, id: number): boolean;
  count(): number;
  add(record: { id: number; uuid: string; businessId: number; fields: F }, author: Author): Item<F>;
  /** Replaces the given fields; all others stay unchanged. */
  change(item: Item<F>, fields: Partial<F>, author: Author): void;
  remove(item: Item<F>, author: Author): void;
  changesSince(businessId: number, since: number, exceptDevice: string): Delta<F>;
  dump(): TableDump<F>;
}

export function modifiedAt(item: { readonly createdAt: number; readonly changes: Record<string, number> }): number {
  return Math.max(item.createdAt, ...Object.values(item.changes));
}

const NOTHING = Object.freeze({ items: [], deleted: [] });

/** An indexed field is changed through `change` alone. */
export function createTable<F>(stored: TableDump<F> = NOTHING, indexed: readonly (keyof F)[] = []): Table<F> {
  const businesses = new Map<number, Map<number, Item<F>>>();
  const uuids = new Map<string, Item<F>>();
  const deleted: Tombstone[] = [...stored.deleted];
  const indexes = new Map(indexed.map((field) => [field, new Map<string, Set<Item<F>>>()]));

  const uuidKey = (businessId: number, uuid: string) => `${businessId}|${uuid.toLowerCase()}`;
  const itemsOf = (businessId: number) => {
    let items = businesses.get(businessId);
    if (!items) {
      items = new Map();
      businesses.set(businessId, items);
    }
    return items;
  };
  const valueKey = (businessId: number, value: unknown) => `${businessId}|${value}`;
  const index = (item: Item<F>, field: keyof F) => {
    const key = valueKey(item.businessId, item.fields[field]);
    const items = indexes.get(field)?.get(key);
    if (items) items.add(item);
    else indexes.get(field)?.set(key, new Set([item]));
  };
  const unindex = (item: Item<F>, field: keyof F) =>
    indexes.get(field)?.get(valueKey(item.businessId, item.fields[field]))?.delete(item);
  const put = (item: Item<F>) => {
    itemsOf(item.businessId).set(item.id, item);
    uuids.set(uuidKey(item.businessId, item.uuid), item);
    for (const field of indexed) index(item, field);
  };
  const changedElsewhere = (changes: Record<string, number>, since: number, exceptDevice: string) =>
    Object.entries(changes).some(([device, at]) => device !== exceptDevice && at >= since);

  for (const item of stored.items) put(item);

  const table: Table<F> = {
    all: (businessId) => [...itemsOf(businessId).values()],
    where(businessId, field, value) {
      const items = indexes.get(field);
      if (items) return [...(items.get(valueKey(businessId, value)) ?? [])];
      return [...itemsOf(businessId).values()].filter((item) => item.fields[field] === value);
    },
    byUuid: (businessId, uuid) => uuids.get(uuidKey(businessId, uuid)),
    byId: (businessId, id) => itemsOf(businessId).get(id),
    idOfUuid: (businessId, uuid) =>
      uuids.get(uuidKey(businessId, uuid))?.id ??
      deleted.find((gone) => uuidKey(gone.businessId, gone.uuid) === uuidKey(businessId, uuid))?.id,
    isDeleted: (businessId, id) => deleted.some((gone) => gone.businessId === businessId && gone.id === id),
    count: () => uuids.size,
    add(record, author) {
      const item = { ...record, createdAt: author.at, changes: { [author.device]: author.at } };
      put(item);
      return item;
    },
    change(item, fields, author) {
      const moved = indexed.filter((field) => field in fields && fields[field] !== item.fields[field]);
      for (const field of moved) unindex(item, field);
      item.fields = { ...item.fields, ...fields };
      for (const field of moved) index(item, field);
      item.changes[author.device] = author.at;
    },
    remove(item, author) {
      itemsOf(item.businessId).delete(item.id);
      for (const field of indexed) unindex(item, field);
      uuids.delete(uuidKey(item.businessId, item.uuid));
      deleted.push({
        id: item.id,
        uuid: item.uuid,
        businessId: item.businessId,
        changes: { ...item.changes, [author.device]: author.at },
      });
    },
    changesSince: (businessId, since, exceptDevice) => ({
      upsert: [...itemsOf(businessId).values()].filter((item) => changedElsewhere(item.changes, since, exceptDevice)),
      delete: deleted
        .filter((gone) => gone.businessId === businessId && changedElsewhere(gone.changes, since, exceptDevice))
        .map((gone) => gone.id),
    }),
    dump: () => ({ items: [...businesses.values()].flatMap((items) => [...items.values()]), deleted }),
  };
  return Object.freeze(table);
}
