import { Plus } from 'lucide-react';
import { Button } from '../../kit/buttons/Button.tsx';
import { withoutSign } from '../../locales/withoutSign.ts';
import type { ListRow, ListView } from './desk/listDesk.ts';

export interface AddButtonProps {
  readonly view: Pick<ListView<ListRow>, 'rows' | 'problem'>;
  readonly text: string;
  readonly onAdd: () => void;
}

/** The green button while the list is empty, an ordinary one afterwards. */
export const AddButton = ({ view: { rows, problem }, text, onAdd }: AddButtonProps) => (
  <Button kind={rows?.length === 0 && problem === null ? 'next' : 'raised'} size="form" onClick={onAdd}>
    <Plus />
    {withoutSign(text)}
  </Button>
);
