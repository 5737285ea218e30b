// Categories, discounts and extra charges work in the same way: a list, a short form, and a question before one is deleted. A kind holds what
// is different.

import type { BillOption } from '../../../../../rules/shop/products/optionRecords.ts';
import type { JsonRecord } from '../../../../../rules/values.ts';
import type { ApiParams } from '../../../../base/api/apiClient.ts';
import type { CatalogCalls } from '../../../../base/api/catalog.ts';
import type { FormSource, NamedForm, SaveTexts } from '../../../../frame/lists/desk/formDesk.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

export type Write = (record: JsonRecord) => Promise<JsonRecord>;

/** What a list needs whose entries can be read and deleted. */
export interface ListKind<Row extends BillOption> {
  readonly list: (catalog: CatalogCalls) => (params?: ApiParams) => Promise<readonly Row[]>;
  readonly removal: {
    readonly remove: (catalog: CatalogCalls) => Write;
    /** Set when the server wants the name too. */
    readonly withName?: true;
    /** The text after deleting, which names the entry. */
    readonly done: TextKey;
    readonly failed: TextKey;
  };
  readonly notLoaded: TextKey;
}

interface Saving extends SaveTexts {
  readonly write: (catalog: CatalogCalls) => Write;
}

export interface FormKind<Row extends BillOption, Form extends NamedForm>
  extends Pick<ListKind<Row>, 'list'>,
    Pick<FormSource<Row, Form>, 'formOf' | 'problemsOf' | 'takenBackBy' | 'laidOver'> {
  /** Reads a record as it was sent. */
  readonly read: (record: JsonRecord) => Row;
  readonly create: Saving;
  readonly update: Saving;
  /** What is sent beside the ids and the name. `edited`: null for a new entry. */
  readonly restOf: (form: Form, edited: Row | null) => JsonRecord;
}

export type OptionKind<Row extends BillOption, Form extends NamedForm> = ListKind<Row> & FormKind<Row, Form>;

export const OPTION_NAME_MAX = 64;
