import { Menu as Base } from '@base-ui/react/menu';
import { MenuList, type MenuListProps } from './MenuList.tsx';

export interface SharedMenuProps extends MenuListProps {
  readonly open: boolean;
  /** The button that was pressed last. */
  readonly at: HTMLElement;
  readonly onClose: () => void;
}

/** One menu for the buttons of all rows: a menu for each would be half of a long table's work. */
export function SharedMenu({ open, onClose, ...list }: SharedMenuProps) {
  return (
    <Base.Root open={open} onOpenChange={(next) => next || onClose()}>
      <MenuList {...list} />
    </Base.Root>
  );
}
