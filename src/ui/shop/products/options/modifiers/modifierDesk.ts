// Creates or changes a group of add-ons. Once it is saved, the page says so for a moment and closes. Until then nothing can be saved again,
// or a second press would create a second group.

import type { Modifier } from '../../../../../rules/shop/products/optionRecords.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import type { FormDesk } from '../../../../frame/lists/desk/formDesk.ts';
import type { Told } from '../../../../frame/lists/desk/reasons.ts';
import { createOptionFormDesk } from '../optionDesks.ts';
import { emptyItem, type ModifierForm, modifierFormKind, type TypedItem } from './modifierForm.ts';

export interface ModifierDeskView {
  /** The message about the saved group; null before it is saved. */
  readonly done: Told | null;
}

export interface ModifierDesk extends Desk<ModifierDeskView> {
  readonly form: FormDesk<Modifier, ModifierForm>;
  addItem(): void;
  fillItem(uuid: string, answers: Partial<Pick<TypedItem, 'name' | 'price'>>): void;
  /** The last add-on can't be removed. */
  removeItem(uuid: string): void;
  save(): Promise<void>;
}

export interface ModifierDeskDeps extends Pick<Shop, 'calls' | 'dates' | 'newUuid' | 'timers' | 'log'> {
  readonly edited: Modifier | null;
  readonly leave: () => void;
}

const SHOWN_MS = 600;

export function createModifierDesk({ edited, leave, timers, ...shop }: ModifierDeskDeps): ModifierDesk {
  const kind = modifierFormKind(shop.newUuid);
  const form = createOptionFormDesk(kind, edited, shop);
  const { view, subscribe, change } = createView<ModifierDeskView>({ done: null });
  const items = () => form.view().form.items;
  let isOpen = false;
  let leaving: unknown = null;
  return Object.freeze<ModifierDesk>({
    view,
    subscribe,
    form,
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
        timers.clearTimeout(leaving);
      };
    },
    addItem: () => form.fill({ items: [...items(), emptyItem(shop.newUuid())] }),
    fillItem: (uuid, answers) =>
      form.fill({ items: items().map((item) => (item.uuid === uuid ? { ...item, ...answers } : item)) }),
    removeItem(uuid) {
      if (items().length > 1) form.fill({ items: items().filter((item) => item.uuid !== uuid) });
    },
    async save() {
      if (view().done) return;
      const saved = await form.save();
      if (!saved) return;
      change({ done: { key: (edited ? kind.update : kind.create).done, values: { name: String(saved.name) } } });
      if (isOpen) leaving = timers.setTimeout(leave, SHOWN_MS);
    },
  });
}
