// A group of add-ons as it is typed, and all of its problems together.

import { type Modifier, type ModifierItem, readModifier } from '../../../../../rules/shop/products/optionRecords.ts';
import { text } from '../../../../../rules/values.ts';
import { laidOver } from '../../../../base/changedFields.ts';
import type { NamedForm } from '../../../../frame/lists/desk/formDesk.ts';
import type { FormProblem } from '../../../../frame/lists/desk/reasons.ts';
import { MODIFIER } from '../kinds/modifierKind.ts';
import type { FormKind } from '../kinds/optionKind.ts';

export interface TypedItem extends Pick<ModifierItem, 'uuid' | 'serverId' | 'name'> {
  readonly price: string;
}

export interface ModifierForm extends NamedForm {
  /** Always has at least one. */
  readonly items: readonly TypedItem[];
}

type Items = ModifierForm['items'];

export const emptyItem = (uuid: string): TypedItem => ({ uuid, serverId: null, name: '', price: '' });

const typedOf = (item: ModifierItem, newUuid: () => string): TypedItem => ({
  ...item,
  uuid: item.uuid || newUuid(),
  price: String(item.price ?? ''),
});

const isPrice = (typed: string) => text(typed) !== null && Number.isFinite(Number(typed)) && Number(typed) >= 0;

function problemsOf({ name, items }: ModifierForm): readonly FormProblem[] {
  const problem = (key: FormProblem['key'], values: FormProblem['values'] = {}): FormProblem => ({ field: 'items', key, values });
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

/** Merges the add-ons one by one: another user may have added one meanwhile, or changed a price. */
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

export const modifierFormKind = (newUuid: () => string): FormKind<Modifier, ModifierForm> => ({
  read: readModifier,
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
  formOf(modifier) {
    const items = (modifier?.items ?? []).map((item) => typedOf(item, newUuid));
    return { name: modifier?.name ?? '', items: items.length > 0 ? items : [emptyItem(newUuid())] };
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
