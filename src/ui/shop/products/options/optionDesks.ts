// The desks of a list and its form, for what the catalog keeps.

import { isRecord, type JsonRecord, recordsOf } from '../../../../rules/values.ts';
import { WHOLE } from '../../../base/api/apiClient.ts';
import { idMadeBefore } from '../../../base/api/refusal.ts';
import type { Shop } from '../../../base/shop.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { createEditor, type Editor } from '../../../frame/lists/desk/editor.ts';
import { createFormDesk, type FormDesk, type FormSource, type NamedForm } from '../../../frame/lists/desk/formDesk.ts';
import { createListDesk, type ListDesk } from '../../../frame/lists/desk/listDesk.ts';
import type { FormKind, ListKind } from './kinds/optionKind.ts';

export type OptionFormDeps = Pick<Shop, 'calls' | 'dates' | 'newUuid' | 'log'>;

export function createOptionListDesk(
  { list, removal, notLoaded }: ListKind,
  { calls: { catalog }, dates, status, log }: Pick<Shop, 'calls' | 'dates' | 'status' | 'log'>,
): ListDesk<JsonRecord> {
  return createListDesk(
    {
      read: async () => recordsOf((await list(catalog)()).data),
      notLoaded,
      ...(removal && {
        removal: {
          ...removal,
          remove: ({ serverId, name }) =>
            removal.remove(catalog)({ serverId, ...(removal.withName && { name }), updatedDate: dates.nowUtcStamp() }),
        },
      }),
      watch: (changed) => onCatalogChange(status, changed),
    },
    log,
  );
}

/** It gives the record as it was sent, a new one with its `serverId`. */
function formSource<Form extends NamedForm>(
  { restOf, ...kind }: FormKind<Form>,
  { calls: { catalog }, dates, newUuid }: OptionFormDeps,
): FormSource<JsonRecord, Form> {
  const uuids = new WeakMap<Form, string>(); // when only the answer got lost, the next press must not make it twice
  const madeBefore = new WeakSet<JsonRecord>();

  async function add(form: Form, record: JsonRecord): Promise<JsonRecord> {
    const uuid = uuids.get(form) ?? newUuid();
    uuids.set(form, uuid);
    const body = { uuid, ...record };
    const reply = await kind.create.write(catalog)(body);
    const { details } = reply;
    const made = { ...body, serverId: isRecord(details) ? (details.id ?? null) : null };
    if (idMadeBefore(reply) !== null) madeBefore.add(made);
    return made;
  }

  async function put({ serverId }: JsonRecord, record: JsonRecord): Promise<JsonRecord> {
    const body = { serverId, ...record };
    await kind.update.write(catalog)(body);
    return body;
  }

  return {
    ...kind,
    async readNow({ serverId }) {
      const { data } = await kind.list(catalog)(WHOLE);
      return recordsOf(data).find((row) => row.serverId === serverId) ?? null;
    },
    madeBefore: (sent) => (madeBefore.has(sent) ? { serverId: sent.serverId } : null),
    send(form, edited) {
      const record = { name: form.name.trim(), ...restOf(form, edited), updatedDate: dates.nowUtcStamp() };
      return edited ? put(edited, record) : add(form, record);
    },
  };
}

export const createOptionFormDesk = <Form extends NamedForm>(
  kind: FormKind<Form>,
  edited: JsonRecord | null,
  deps: OptionFormDeps,
): FormDesk<JsonRecord, Form> => createFormDesk(formSource(kind, deps), edited, deps.log);

export const createOptionEditor = <Form extends NamedForm>(
  kind: FormKind<Form>,
  list: ListDesk<JsonRecord>,
  deps: OptionFormDeps,
): Editor<JsonRecord, Form> => createEditor(formSource(kind, deps), list, deps.log);
