import { ChevronLeft } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../kit/base/classNames.ts';
import { ReadOnly } from '../kit/data/ReadOnly.tsx';
import { AdminLayout, type AdminLayoutProps } from './AdminLayout.tsx';
import { Tabs, type TabsProps } from './pages/Tabs.tsx';
import { SettingsMenu, type SettingsMenuProps } from './SettingsMenu.tsx';

export interface SettingsLayoutProps extends Omit<AdminLayoutProps, 'back'> {
  readonly menu: Omit<SettingsMenuProps, 'variant'>;
  /** Up to the menu as a page. */
  readonly home: { readonly text: string; readonly onOpen: () => void };
  /** Screens that share one entry of the menu. */
  readonly tabs?: Omit<TabsProps, 'onPlate'> | undefined;
  /** Why nothing can be changed here; without it all can. */
  readonly readOnly?: string | undefined;
  /** Above the settings, and alive even when they are not. */
  readonly notice?: ReactNode;
  /** Stays in sight while the settings scroll: what comes of them. */
  readonly preview?: ReactNode;
}

/** What is set once. The menu stays, the page beside it changes. */
export function SettingsLayout({ menu, home, tabs, readOnly, notice, preview, children, ...frame }: SettingsLayoutProps) {
  const settings = (
    <>
      <button type="button" className="backto" onClick={home.onOpen}>
        <ChevronLeft />
        {home.text}
      </button>
      {tabs && tabs.tabs.length > 1 && <Tabs {...tabs} />}
      <ReadOnly on={readOnly !== undefined} note={readOnly ?? ''} notice={notice}>
        {children}
      </ReadOnly>
    </>
  );
  return (
    <AdminLayout {...frame}>
      <div className="settings">
        <SettingsMenu {...menu} />
        <div className={classNames('page', Boolean(preview) && 'beside')}>
          {preview ? (
            <>
              <div>{settings}</div>
              <div>{preview}</div>
            </>
          ) : (
            settings
          )}
        </div>
      </div>
    </AdminLayout>
  );
}
