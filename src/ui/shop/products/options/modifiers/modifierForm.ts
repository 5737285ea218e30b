// A group of add-ons as it is typed, and what is wrong with it: told at once, not one a try.

import type { Fields } from '../../../../../contracts/records.ts';
import { type JsonRecord, recordsOf, text } from '../../../../../rules/values.ts';
import { laidOver } from '../../../../base/changedFields.ts';
import type { NamedForm } from '../../../../frame/lists/desk/formDesk.ts';
import type { FormProblem } from '../../../../frame/lists/desk/reasons.ts';
import { MODIFIER } from '../kinds/modifierKind.ts';
import type { FormKind } from '../kinds/optionKind.ts';

export interface ModifierItem {
  readonly uuid: string;
  /** Null until the server knows it. */
  readonly serverId: unknown;
  readonly name: string;
  /** As typed. */
  readonly price: string;
}

export interface ModifierForm extends NamedForm {
  /** Never none. */
  readonly items: readonly ModifierItem[];
}

type Items = ModifierForm['items'];
type StoredItem = Fields<'uuid' | 'serverId' | 'name' | 'price'>;

export const emptyItem = (uuid: string): ModifierItem => ({ uuid, serverId: null, name: '', price: '' });

const itemOf = ({ uuid, serverId, name, price }: StoredItem, newUuid: () => string): ModifierItem => ({
  uuid: text(uuid) ?? newUuid(),
  serverId: serverId ?? null,
  name: text(name) ?? '',
  price: String(price ?? ''),
});

const isPrice = (typed: string) => text(typed) !== null && Number.isFinite(Number(typed)) && Number(typed) >= 0;

function problemsOf({ name, items }: ModifierForm): readonly FormProblem[] {
  const problem = (key: FormProblem['key'], params: FormProblem['params'] = {}): FormProblem => ({ field: 'items', key, params });
  const wrongItems = items.flatMap((item, at) => [
    ...(text(item.name) === null ? [problem('catalog.itemNameRequired', { num: at + 1 })] : []),
    ...(isPrice(item.price) ? [] : [problem('catalog.itemPriceMinZero', { num: at + 1 })]),
  ]);
  const names = items.map((item) => item.name.trim());
  const known = names.map((one) => one.toLowerCase());
  const repeated = names.filter((one, at) => one !== '' && known.indexOf(one.toLowerCase()) < at);
  return [
    ...(text(name) === null ? [{ field: 'name', key: 'catalog.modifierNameRequired' } as const] : []),
    ...wrongItems,
    ...repeated.map((one) => problem('catalog.duplicateItemName', { name: one })),
  ];
}

/** Each by itself: another owner may have added one meanwhile, or priced another. */
function itemsLaidOver(typed: Items, before: Items, now: Items): Items {
  const known = (items: Items) => new Map(items.filter(({ serverId }) => serverId !== null).map((item) => [item.serverId, item]));
  const [mine, old] = [known(typed), known(before)];
  const kept = [...known(now).values()].flatMap((item) => {
    const [own, was] = [mine.get(item.serverId), old.get(item.serverId)];
    if (!was) return [item];
    return own ? [laidOver(own, was, item)] : [];
  });
  return [...kept, ...typed.filter(({ serverId }) => serverId === null)];
}

export const modifierFormKind = (newUuid: () => string): FormKind<ModifierForm> => ({
  list: MODIFIER.list,
  create: {
    write: ({ createModifier }) => createModifier,
    done: 'catalog.modifierCreated',
    failed: 'catalog.failedCreateModifier',
  },
  update: {
    write: ({ updateModifier }) => updateModifier,
    done: 'catalog.modifierUpdated',
    failed: 'catalog.failedUpdateModifier',
  },
  formOf(row: JsonRecord | null) {
    const items = recordsOf(row?.modifierItem).map((item) => itemOf(item, newUuid));
    return { name: text(row?.name) ?? '', items: items.length > 0 ? items : [emptyItem(newUuid())] };
  },
  problemsOf,
  laidOver: (typed, before, now) => ({
    ...laidOver(typed, before, now),
    items: itemsLaidOver(typed.items, before.items, now.items),
  }),
  restOf: ({ items }, edited) => ({
    modifierItem: items.map(({ uuid, serverId, name, price }, at) => ({
      uuid,
      ...(edited && { serverId: serverId ?? 0 }),
      name: name.trim(),
      price: Number(price),
      position: at + 1,
    })),
  }),
});
