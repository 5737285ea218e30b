// Creates the desks of a list and of its form, for entries of the catalog.

import type { BillOption } from '../../../../rules/shop/products/optionRecords.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { WHOLE } from '../../../base/api/apiClient.ts';
import { idMade, idMadeBefore } from '../../../base/api/refusal.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { createEditor, type Editor } from '../../../frame/lists/desk/editor.ts';
import { createFormDesk, type FormDesk, type FormSource, type NamedForm } from '../../../frame/lists/desk/formDesk.ts';
import { createListDesk, type ListDesk } from '../../../frame/lists/desk/listDesk.ts';
import type { FormKind, ListKind } from './kinds/optionKind.ts';

export type OptionFormDeps = Pick<Shop, 'calls' | 'dates' | 'newUuid' | 'log'>;

export function createOptionListDesk<Row extends BillOption>(
  { list, removal, notLoaded }: ListKind<Row>,
  { calls: { catalog }, dates, status, log }: Pick<Shop, 'calls' | 'dates' | 'status' | 'log'>,
): ListDesk<Row> {
  return createListDesk<Row>(
    {
      read: () => list(catalog)(),
      notLoaded,
      removal: {
        ...removal,
        remove: ({ serverId, name }) =>
          removal.remove(catalog)({ serverId, ...(removal.withName && { name }), updatedDate: dates.nowUtcStamp() }),
      },
      watch: (changed) => onCatalogChange(status, changed),
    },
    log,
  );
}

/** Saving resolves to the record as it was sent; a new one also has its `serverId`. */
function formSource<Row extends BillOption, Form extends NamedForm>(
  { restOf, ...kind }: FormKind<Row, Form>,
  { calls: { catalog }, dates, newUuid }: OptionFormDeps,
): FormSource<Row, Form> {
  const uuids = new WeakMap<Form, string>(); // when only the answer got lost, the next press must not create it twice
  const madeBefore = new WeakSet<JsonRecord>();

  async function add(form: Form, record: JsonRecord): Promise<JsonRecord> {
    const uuid = uuids.get(form) ?? newUuid();
    uuids.set(form, uuid);
    const body = { uuid, ...record };
    const reply = await kind.create.write(catalog)(body);
    const made = { ...body, serverId: idMade(reply) };
    if (idMadeBefore(reply) !== null) madeBefore.add(made);
    return made;
  }

  async function put({ serverId }: Row, record: JsonRecord): Promise<JsonRecord> {
    const body = { serverId, ...record };
    await kind.update.write(catalog)(body);
    return body;
  }

  return {
    ...kind,
    readNow: async ({ serverId }) => (await kind.list(catalog)(WHOLE)).find((row) => row.serverId === serverId) ?? null,
    madeBefore: (sent) => (madeBefore.has(sent) ? kind.read(sent) : null),
    send(form, edited) {
      const record = { name: form.name.trim(), ...restOf(form, edited), updatedDate: dates.nowUtcStamp() };
      return edited ? put(edited, record) : add(form, record);
    },
  };
}

export const createOptionFormDesk = <Row extends BillOption, Form extends NamedForm>(
  kind: FormKind<Row, Form>,
  edited: Row | null,
  deps: OptionFormDeps,
): FormDesk<Row, Form> => createFormDesk(formSource(kind, deps), edited, deps.log);

export const createOptionEditor = <Row extends BillOption, Form extends NamedForm>(
  kind: FormKind<Row, Form>,
  list: ListDesk<Row>,
  deps: OptionFormDeps,
): Editor<Row, Form> => createEditor(formSource(kind, deps), list, deps.log);
