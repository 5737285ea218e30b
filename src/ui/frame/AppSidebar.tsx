import { SideMenu } from './office/SideMenu.tsx';
import { type SidebarUse, useSidebar } from './useSidebar.tsx';

export interface AppSidebarProps extends SidebarUse {
  readonly isOpen: boolean;
  readonly onClose: () => void;
}

/** The same menu as a panel over the till, where there is no room beside the screen. */
export function AppSidebar({ isOpen, onClose, ...use }: AppSidebarProps) {
  const menu = useSidebar('overlay', use);
  const open = (screen: string) => {
    menu.onOpen(screen);
    onClose();
  };
  return <SideMenu {...menu} onOpen={open} panel open={isOpen} onClose={onClose} />;
}
