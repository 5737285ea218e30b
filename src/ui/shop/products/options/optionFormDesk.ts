// Where one option is written down. It reaches the server at once or not at all; until it is saved, nothing that was typed is lost.

import { isRecord, type JsonRecord } from '../../../../rules/values.ts';
import { isThereAlready, refusalOf } from '../../../base/api/refusal.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { WrongAnswer } from '../../../base/phone/validatePhone.ts';
import type { Shop } from '../../../base/shop.ts';
import type { OptionForm, OptionKind, OptionRecord } from './optionKind.ts';

/** A text of ours, or the words of whoever refused. */
export type Reason = WrongAnswer | string;

export interface OptionFormView<Row, Form> {
  /** Null: a new one. */
  readonly edited: Row | null;
  readonly form: Form;
  readonly busy: boolean;
  /** Why it was refused, and the fields that are meant. */
  readonly reasons: readonly Reason[];
  readonly wrong: readonly string[];
}

export interface OptionFormDesk<Row, Form> extends Shown<OptionFormView<Row, Form>> {
  begin(edited: Row | null): void;
  fill(answers: Partial<Form>): void;
  /** The record as it was sent, a new one with its `serverId`. Null when it was refused, or while another save runs. */
  save(): Promise<JsonRecord | null>;
}

export type OptionFormDeps = Pick<Shop, 'calls' | 'dates' | 'newUuid' | 'log'>;

const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });

export function createOptionFormDesk<Row extends OptionRecord, Form extends OptionForm>(
  kind: OptionKind<Row, Form>,
  { calls, dates, newUuid, log }: OptionFormDeps,
): OptionFormDesk<Row, Form> {
  const { create, update } = kind.callsOf(calls.catalog);
  const { view, subscribe, change } = createView<OptionFormView<Row, Form>>({
    edited: null,
    form: kind.formOf(null),
    busy: false,
    ...NOTHING_WRONG,
  });
  let uuid = newUuid(); // the same until something else is typed: when only the answer got lost, the next press must not make it twice

  async function add(record: JsonRecord): Promise<JsonRecord> {
    const body = { uuid, ...record };
    try {
      const { details } = await create(body);
      return { ...body, serverId: isRecord(details) ? (details.id ?? null) : null };
    } catch (error) {
      if (!isThereAlready(error)) throw error;
      calls.catalog.noteCatalogChange();
      return body;
    }
  }

  async function put(edited: Row, record: JsonRecord): Promise<JsonRecord> {
    const body = { serverId: edited.serverId, ...record };
    await update(body);
    return body;
  }

  return Object.freeze<OptionFormDesk<Row, Form>>({
    view,
    subscribe,
    begin(edited) {
      uuid = newUuid();
      change({ edited, form: kind.formOf(edited), ...NOTHING_WRONG });
    },
    fill(answers) {
      uuid = newUuid();
      change({ form: { ...view().form, ...answers }, ...NOTHING_WRONG });
    },
    async save() {
      const { edited, form, busy } = view();
      if (busy) return null;
      const problems = kind.problemsOf(form);
      change({ reasons: problems, wrong: problems.map(({ field }) => field) });
      if (problems.length > 0) return null;
      change({ busy: true });
      const record = { name: form.name.trim(), ...kind.restOf(form), updatedDate: dates.nowUtcStamp() };
      try {
        return await (edited ? put(edited, record) : add(record));
      } catch (error) {
        const { words, fields } = refusalOf(error);
        log('options.notSaved', { error: String(error) });
        change({ reasons: [words || { key: edited ? kind.says.notUpdated : kind.says.notCreated }], wrong: fields });
        return null;
      } finally {
        change({ busy: false });
      }
    },
  });
}
