// Categories, discounts and extra charges are kept alike: a list, a short form, a question before one goes. What they differ in is their kind.

import type { JsonRecord } from '../../../../../rules/values.ts';
import type { ApiParams } from '../../../../base/api/apiClient.ts';
import type { CatalogCalls } from '../../../../base/api/catalog.ts';
import type { FormSource, NamedForm, SaveTexts } from '../../../../frame/lists/desk/formDesk.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

export type Write = (record: JsonRecord) => Promise<JsonRecord>;

/** What a list needs that can be read, and shortened. */
export interface ListKind {
  readonly list: (catalog: CatalogCalls) => (params?: ApiParams) => Promise<JsonRecord>;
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

interface Saving extends SaveTexts {
  readonly write: (catalog: CatalogCalls) => Write;
}

export interface FormKind<Form extends NamedForm>
  extends Pick<ListKind, 'list'>,
    Pick<FormSource<JsonRecord, Form>, 'formOf' | 'problemsOf' | 'takenBackBy' | 'laidOver'> {
  readonly create: Saving;
  readonly update: Saving;
  /** What is sent beside the ids and the name. `edited`: null for a new one. */
  readonly restOf: (form: Form, edited: JsonRecord | null) => JsonRecord;
}

export type OptionKind<Form extends NamedForm> = ListKind & FormKind<Form>;

export const OPTION_NAME_MAX = 64;

/** Some stand in the till's own records, some come as the server wrote them. */
export const optionKeyOf = ({ uuid, serverId, id, diningOptionid, name }: JsonRecord): string =>
  String(uuid ?? serverId ?? id ?? diningOptionid ?? name);
