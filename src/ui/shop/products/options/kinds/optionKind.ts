// Categories, discounts and extra charges are kept alike: a list, a short form, a question before one goes. What they differ in is their kind.

import type { JsonRecord } from '../../../../../rules/values.ts';
import type { CatalogCalls } from '../../../../base/api/catalog.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import type { TextValues } from '../../../../locales/fillText.ts';

/** A text of ours. */
export interface Told {
  readonly key: TextKey;
  readonly params?: TextValues;
}

/** Why something was not done: in our words, or in those of whoever refused. */
export type Reason = Told | string;

export type Write = (record: JsonRecord) => Promise<JsonRecord>;

/** What a list needs that can be read, and shortened. */
export interface ListKind {
  readonly list: (catalog: CatalogCalls) => Promise<JsonRecord>;
  /** Absent: nothing of it goes. */
  readonly removal?: {
    readonly remove: (catalog: CatalogCalls) => Write;
    /** The server asks for its name too. */
    readonly withName?: true;
    /** It names what has gone. */
    readonly done: TextKey;
    readonly failed: TextKey;
  };
  readonly notLoaded: TextKey;
}

/** What is typed, as texts. */
export interface OptionForm {
  readonly name: string;
}

export interface FormProblem extends Told {
  /** As the server calls it. */
  readonly field: string;
}

interface Saving {
  readonly write: (catalog: CatalogCalls) => Write;
  /** It names what was saved. */
  readonly done: TextKey;
  readonly failed: TextKey;
}

export const NOTHING_WRONG = Object.freeze({ reasons: [], wrong: [] });

export interface FormKind<Form extends OptionForm> {
  readonly create: Saving;
  readonly update: Saving;
  /** Null for a new one. */
  readonly formOf: (row: JsonRecord | null) => Form;
  /** All of them, in the order of the fields. */
  readonly problemsOf: (form: Form) => readonly FormProblem[];
  /** What new answers take back of a refusal; without this all of it. */
  readonly takenBackBy?: (answers: Partial<Form>) => Partial<typeof NOTHING_WRONG>;
  /** What is sent beside the ids and the name. `edited`: null for a new one. */
  readonly restOf: (form: Form, edited: JsonRecord | null) => JsonRecord;
}

export type OptionKind<Form extends OptionForm> = ListKind & FormKind<Form>;

export const OPTION_NAME_MAX = 64;
