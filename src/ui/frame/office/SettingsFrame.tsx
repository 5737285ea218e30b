import { ChevronLeft } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import { ReadOnly } from '../../kit/data/ReadOnly.tsx';
import { Tabs, type TabsProps } from '../pages/Tabs.tsx';
import { OfficeFrame, type OfficeFrameProps } from './OfficeFrame.tsx';
import { SettingsList, type SettingsListProps } from './SettingsList.tsx';

export interface SettingsFrameProps extends Omit<OfficeFrameProps, 'back'> {
  readonly menu: Omit<SettingsListProps, 'variant'>;
  /** Leads to the settings menu as a page of its own. */
  readonly home: { readonly text: string; readonly onOpen: () => void };
  /** Screens that share one entry of the menu. */
  readonly tabs?: Omit<TabsProps, 'onPlate'> | undefined;
  /** Why the settings can't be changed; left out when they can. */
  readonly readOnly?: string | undefined;
  /** Stands above the settings, and stays usable when they are read-only. */
  readonly notice?: ReactNode;
  /** Shows the result of the settings, and stays visible while they scroll. */
  readonly preview?: ReactNode;
}

/** The frame of the settings pages: the menu stays while the page beside it changes. */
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
        {/* Placed before the menu, although it is shown after it: a user who moves with Tab has just come from the menu. */}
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
