import type { RightWord } from '../../../contracts/rights.ts';
import { useDesk } from '../../base/useDesk.tsx';
import type { Editor, EditorView } from './desk/editor.ts';
import type { ListDesk, ListRow, ListView } from './desk/listDesk.ts';
import { useListNews } from './useListNews.tsx';
import { type RowRights, useRights } from './useRights.tsx';

export interface EditedList<Row extends ListRow, Form> extends EditorView<Row, Form> {
  readonly may: RowRights;
  readonly desk: ListDesk<Row>;
  readonly view: ListView<Row>;
  readonly editor: Editor<Row, Form>;
}

/** A list whose rows are edited in a dialog. `code` is the word for it in the names of the rights. */
export function useEditedList<Row extends ListRow, Form>(
  code: RightWord,
  makeList: () => ListDesk<Row>,
  makeEditor: (list: ListDesk<Row>) => Editor<Row, Form>,
): EditedList<Row, Form> {
  const may = useRights(code);
  const [desk, view] = useDesk(makeList);
  useListNews(desk);
  const [editor, edited] = useDesk(() => makeEditor(desk));
  return { may, desk, view, editor, ...edited };
}
