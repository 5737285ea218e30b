import { Menu as Base } from '@base-ui/react/menu';
import type { ReactElement } from 'react';
import { MenuList, type MenuListProps } from './MenuList.tsx';

export interface MenuProps extends Omit<MenuListProps, 'at'> {
  readonly trigger: ReactElement;
}

export function Menu({ trigger, ...list }: MenuProps) {
  return (
    <Base.Root>
      <Base.Trigger render={trigger} />
      <MenuList {...list} />
    </Base.Root>
  );
}
