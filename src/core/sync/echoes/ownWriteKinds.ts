// Lists the online requests whose changes have to be read back into the local tables, and where to read them.

export type MasterKey = 'category' | 'tax' | 'discount' | 'modifier' | 'othercharges' | 'paymenttype';

export type MasterCollection = 'category' | 'taxes' | 'discount' | 'modifier' | 'otherChargesOnBill' | 'paymentType';

export type OwnWrite =
  | { readonly kind: 'master'; readonly key: MasterKey }
  | {
      readonly kind:
        | 'productSave'
        | 'productDelete'
        | 'productStock'
        | 'productLocalName'
        | 'menuImport'
        | 'customerDelete'
        | 'customerImport';
    };

export interface MasterList {
  /** Returns the same rows as a full snapshot. */
  readonly path: string;
  readonly collection: MasterCollection;
}

export const MASTER_LISTS: Readonly<Record<MasterKey, MasterList>> = Object.freeze({
  category: { path: '/v3/Category/list', collection: 'category' },
  tax: { path: '/v3/Tax/list', collection: 'taxes' },
  discount: { path: '/v3/Discount/list', collection: 'discount' },
  modifier: { path: '/v3/Modifier/list', collection: 'modifier' },
  othercharges: { path: '/v3/OtherCharges/list', collection: 'otherChargesOnBill' },
  paymenttype: { path: '/v3/PaymentType/list', collection: 'paymentType' },
});

const MASTER_WRITE = /^\/v3\/(\w+)\/(?:create|update|delete)$/;
const OTHER_WRITES: ReadonlyMap<string, Exclude<OwnWrite['kind'], 'master'>> = new Map([
  ['/v3/product/create', 'productSave'],
  ['/v3/product/update', 'productSave'],
  ['/v3/product/delete', 'productDelete'],
  ['/v3/product/addstockinstockout', 'productStock'],
  ['/v3/product/localname', 'productLocalName'],
  ['/v3/menu/importsave', 'menuImport'],
  ['/v3/customer/delete', 'customerDelete'],
  ['/v3/customer/importsave', 'customerImport'],
]);
const WRITES: ReadonlySet<string> = new Set(['POST', 'PUT', 'DELETE']);

const isMasterKey = (key: string): key is MasterKey => Object.hasOwn(MASTER_LISTS, key);

/** Null for every other request. */
export function classifyOwnWrite(method: string, path: string): OwnWrite | null {
  if (!WRITES.has(method.toUpperCase())) return null;
  const wanted = path.replace(/\?.*$/s, '').toLowerCase();
  const key = MASTER_WRITE.exec(wanted)?.[1] ?? '';
  if (isMasterKey(key)) return { kind: 'master', key };
  const kind = OTHER_WRITES.get(wanted);
  return kind ? { kind } : null;
}
