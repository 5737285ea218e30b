// The form in which one row is edited. It is sent to the server at once and never waits on this computer; until it is saved, everything
// that was typed stays.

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
  /** A text that contains the name of the saved row. */
  readonly done: Told['key'];
  readonly failed: Told['key'];
}

export const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });

/** `edited` is null for a new row. */
export interface FormSource<Row, Form extends NamedForm> {
  readonly create: SaveTexts;
  readonly update: SaveTexts;
  readonly formOf: (edited: Row | null) => Form;
  /** All mistakes, in the order of the fields. */
  readonly problemsOf: (form: Form, edited: Row | null) => readonly FormProblem[];
  /** Which parts of a refusal disappear when these fields are changed; without this function, all of them do. */
  readonly takenBackBy?: (answers: Partial<Form>) => Partial<typeof NOTHING_WRONG>;
  /** Gets the same form object when the user presses the button again, and another one when he has changed something. */
  readonly send: (form: Form, edited: Row | null) => Promise<JsonRecord>;
  /**
   * For records that are sent whole: loads the row as the server has it now, or null when it was deleted. Only the typed changes are
   * applied to it.
   */
  readonly readNow?: (edited: Row) => Promise<Row | null>;
  /** Applies the typed changes when comparing single fields isn't enough. */
  readonly laidOver?: (typed: Form, before: Form, now: Form) => Form;
  /** Reads from the answer to a new row which row an earlier try has created, when the answer to that try got lost. */
  readonly madeBefore?: (sent: JsonRecord) => Row | null;
}

export interface FormView<Form> {
  readonly form: Form;
  readonly busy: boolean;
  /** Why the form was refused, and which fields are affected. */
  readonly reasons: readonly Said[];
  readonly wrong: readonly string[];
  /** True when no answer came: the row may be saved nevertheless. */
  readonly isUnanswered: boolean;
}

export interface FormDesk<Row, Form> extends Shown<FormView<Form>> {
  /** Null for a new row. */
  readonly edited: Row | null;
  fill(answers: Partial<Form>): void;
  /** Returns the server's answer; null when the form was refused or another save is running. */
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
  let row = edited; // or the row that an earlier try has created
  let unanswered: Form | null = null; // the first form that got no answer

  async function send(form: Form): Promise<JsonRecord> {
    const now = edited && source.readNow ? await source.readNow(edited) : null;
    if (now) return source.send((source.laidOver ?? laidOver)(form, source.formOf(edited), source.formOf(now)), now);
    const sent = await source.send(form, row);
    const made = row ? null : (source.madeBefore?.(sent) ?? null);
    if (!made) return sent;
    row = made;
    return form === unanswered ? sent : source.send(form, row); // updates that row with what the user has corrected since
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
