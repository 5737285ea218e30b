// Where one option is written down. It reaches the server at once or not at all; until it is saved, nothing that was typed is lost.

import { isRecord, type JsonRecord } from '../../../../../rules/values.ts';
import { refusalOf } from '../../../../base/api/refusal.ts';
import { createView, type Shown } from '../../../../base/desk.ts';
import type { Shop } from '../../../../base/shop.ts';
import { type FormKind, NOTHING_WRONG, type OptionForm, type Reason } from '../kinds/optionKind.ts';

export interface OptionFormView<Form> {
  readonly form: Form;
  readonly busy: boolean;
  /** Why it was refused, and the fields that are meant. */
  readonly reasons: readonly Reason[];
  readonly wrong: readonly string[];
}

export interface OptionFormDesk<Form> extends Shown<OptionFormView<Form>> {
  /** Null: a new one. */
  readonly edited: JsonRecord | null;
  fill(answers: Partial<Form>): void;
  /** The record as it was sent, a new one with its `serverId`. Null when it was refused, or while another save runs. */
  save(): Promise<JsonRecord | null>;
}

export type OptionFormDeps = Pick<Shop, 'calls' | 'dates' | 'newUuid' | 'log'>;

export function createOptionFormDesk<Form extends OptionForm>(
  kind: FormKind<Form>,
  edited: JsonRecord | null,
  { calls: { catalog }, dates, newUuid, log }: OptionFormDeps,
): OptionFormDesk<Form> {
  const { write, failed } = edited ? kind.update : kind.create;
  const send = write(catalog);
  const { view, subscribe, change } = createView<OptionFormView<Form>>({
    form: kind.formOf(edited),
    busy: false,
    ...NOTHING_WRONG,
  });
  let uuid = newUuid(); // the same until something else is typed: when only the answer got lost, the next press must not make it twice

  async function add(record: JsonRecord): Promise<JsonRecord> {
    const body = { uuid, ...record };
    const { details } = await send(body);
    return { ...body, serverId: isRecord(details) ? (details.id ?? null) : null };
  }

  async function put(serverId: unknown, record: JsonRecord): Promise<JsonRecord> {
    const body = { serverId, ...record };
    await send(body);
    return body;
  }

  return Object.freeze<OptionFormDesk<Form>>({
    view,
    subscribe,
    edited,
    fill(answers) {
      uuid = newUuid();
      change({ form: { ...view().form, ...answers }, ...(kind.takenBackBy?.(answers) ?? NOTHING_WRONG) });
    },
    async save() {
      const { form, busy } = view();
      if (busy) return null;
      const problems = kind.problemsOf(form);
      change({ reasons: problems, wrong: problems.map(({ field }) => field) });
      if (problems.length > 0) return null;
      change({ busy: true });
      const record = { name: form.name.trim(), ...kind.restOf(form, edited), updatedDate: dates.nowUtcStamp() };
      try {
        return await (edited ? put(edited.serverId, record) : add(record));
      } catch (error) {
        const { words, fields } = refusalOf(error);
        log('options.notSaved', { error: String(error) });
        change({ reasons: [words || { key: failed }], wrong: fields });
        return null;
      } finally {
        change({ busy: false });
      }
    },
  });
}
