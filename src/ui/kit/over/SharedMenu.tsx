import { Menu as Base } from '@base-ui/react/menu';
import { MenuList, type MenuListProps } from './MenuList.tsx';

export interface SharedMenuProps extends MenuListProps {
  readonly open: boolean;
  /** The button that was pressed last. */
  readonly at: HTMLElement;
  readonly onClose: () => void;
}

/** One menu for the buttons of all rows, because a menu per row would take half of a long table's rendering time. */
export function SharedMenu({ open, onClose, ...list }: SharedMenuProps) {
  return (
    <Base.Root open={open} onOpenChange={(next) => next || onClose()}>
      <MenuList {...list} />
    </Base.Root>
  );
}
