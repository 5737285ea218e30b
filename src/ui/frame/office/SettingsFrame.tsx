import { ChevronLeft } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import { ReadOnly } from '../../kit/data/ReadOnly.tsx';
import { Tabs, type TabsProps } from '../pages/Tabs.tsx';
import { OfficeFrame, type OfficeFrameProps } from './OfficeFrame.tsx';
import { SettingsList, type SettingsListProps } from './SettingsList.tsx';

export interface SettingsFrameProps extends Omit<OfficeFrameProps, 'back'> {
  readonly menu: Omit<SettingsListProps, 'variant'>;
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
export function SettingsFrame({ menu, home, tabs, readOnly, notice, preview, children, ...frame }: SettingsFrameProps) {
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
    <OfficeFrame {...frame}>
      <div className="settings">
        {/* Before the menu, though the menu stands before it: who walks by Tab has just come from there. */}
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
        <SettingsList {...menu} />
      </div>
    </OfficeFrame>
  );
}
