// Where one row is written down. It reaches the server at once or not at all; until it is saved, nothing that was typed is lost.

import type { Log } from '../../../../contracts/log.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { isUnanswered, refusalOf } from '../../../base/api/refusal.ts';
import { laidOver } from '../../../base/changedFields.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { FormProblem, Told } from './reasons.ts';

/** What is typed, as texts. */
export interface NamedForm {
  readonly name: string;
}

export interface SaveTexts {
  /** It names what was saved. */
  readonly done: Told['key'];
  readonly failed: Told['key'];
}

export const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });

/** `edited`: null for a new one. */
export interface FormSource<Row, Form extends NamedForm> {
  readonly create: SaveTexts;
  readonly update: SaveTexts;
  readonly formOf: (edited: Row | null) => Form;
  /** All of them, in the order of the fields. */
  readonly problemsOf: (form: Form, edited: Row | null) => readonly FormProblem[];
  /** What new answers take back of a refusal; without this all of it. */
  readonly takenBackBy?: (answers: Partial<Form>) => Partial<typeof NOTHING_WRONG>;
  /** The same form again when it is pressed again; another one once something else was typed. */
  readonly send: (form: Form, edited: Row | null) => Promise<JsonRecord>;
  /** For what is sent whole: the row as the server has it at this moment, null when it has gone. Only what was typed is laid over it. */
  readonly readNow?: (edited: Row) => Promise<Row | null>;
  /** Where that takes more than looking at each field by itself. */
  readonly laidOver?: (typed: Form, before: Form, now: Form) => Form;
  /** What sending a new one gave names the row that an earlier try has made after all, whose answer got lost. */
  readonly madeBefore?: (sent: JsonRecord) => Row | null;
}

export interface FormView<Form> {
  readonly form: Form;
  readonly busy: boolean;
  /** Why it was refused, and the fields that are meant. */
  readonly reasons: readonly Said[];
  readonly wrong: readonly string[];
  /** No answer came: it may be saved all the same. */
  readonly isUnanswered: boolean;
}

export interface FormDesk<Row, Form> extends Shown<FormView<Form>> {
  /** Null: a new one. */
  readonly edited: Row | null;
  fill(answers: Partial<Form>): void;
  /** What sending it gave. Null when it was refused, or while another save runs. */
  save(): Promise<JsonRecord | null>;
}

export function createFormDesk<Row, Form extends NamedForm>(
  source: FormSource<Row, Form>,
  edited: Row | null,
  log: Log,
): FormDesk<Row, Form> {
  const { view, subscribe, change } = createView<FormView<Form>>({
    form: { ...source.formOf(edited) },
    busy: false,
    ...NOTHING_WRONG,
    isUnanswered: false,
  });
  let row = edited; // or what an earlier try has made after all
  let unanswered: Form | null = null; // the first one

  async function send(form: Form): Promise<JsonRecord> {
    const now = edited && source.readNow ? await source.readNow(edited) : null;
    if (now) return source.send((source.laidOver ?? laidOver)(form, source.formOf(edited), source.formOf(now)), now);
    const sent = await source.send(form, row);
    const made = row ? null : (source.madeBefore?.(sent) ?? null);
    if (!made) return sent;
    row = made;
    return form === unanswered ? sent : source.send(form, row); // with what was corrected since
  }

  return Object.freeze<FormDesk<Row, Form>>({
    view,
    subscribe,
    edited,
    fill: (answers) => change({ form: { ...view().form, ...answers }, ...(source.takenBackBy?.(answers) ?? NOTHING_WRONG) }),
    async save() {
      const { form, busy } = view();
      if (busy) return null;
      const problems = source.problemsOf(form, edited);
      change({ reasons: problems, wrong: problems.map(({ field }) => field) });
      if (problems.length > 0) return null;
      change({ busy: true, isUnanswered: false });
      try {
        return await send(form);
      } catch (error) {
        const { words, fields } = refusalOf(error);
        log('list.notSaved', { error: String(error) });
        if (isUnanswered(error)) {
          unanswered ??= form;
          change({ isUnanswered: true });
        }
        change({ reasons: [words === '' ? source[edited ? 'update' : 'create'].failed : { words }], wrong: fields });
        return null;
      } finally {
        change({ busy: false });
      }
    },
  });
}
