// Categories, discounts and extra charges are kept alike: a list, a short form, a question before one goes. What they differ in is their kind.

import type { Fields } from '../../../../contracts/records.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { CatalogCalls } from '../../../base/api/catalog.ts';
import type { WrongAnswer } from '../../../base/phone/validatePhone.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

export type OptionRecord = Fields<'uuid' | 'serverId' | 'name'>;

/** What is typed, as texts. */
export interface OptionForm {
  readonly name: string;
}

export interface FormProblem extends WrongAnswer {
  /** As the server calls it. */
  readonly field: string;
}

type Write = (record: JsonRecord) => Promise<JsonRecord>;

export interface OptionKind<Row extends OptionRecord, Form extends OptionForm> {
  readonly callsOf: (catalog: CatalogCalls) => {
    readonly list: () => Promise<JsonRecord>;
    readonly create: Write;
    readonly update: Write;
    readonly remove: Write;
  };
  /** Null for a new one. */
  readonly formOf: (row: Row | null) => Form;
  readonly problemsOf: (form: Form) => readonly FormProblem[];
  /** What is sent beside the ids and the name. */
  readonly restOf: (form: Form) => JsonRecord;
  /** The first three name it. */
  readonly says: Readonly<
    Record<'created' | 'updated' | 'deleted' | 'notLoaded' | 'notCreated' | 'notUpdated' | 'notDeleted', TextKey>
  >;
}

export const OPTION_NAME_MAX = 64;
