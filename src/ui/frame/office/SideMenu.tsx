// The menu with all screens of the back office. The entries and their badges are passed in.

import { LogOut } from 'lucide-react';
import { type KeyboardEvent, type ReactElement, type ReactNode, useEffect, useRef } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import type { KeptOffset } from './listScroll.ts';
import { useKeptScroll } from './useKeptScroll.tsx';
import './sidebar.css';

export interface SideMenuEntry {
  readonly id: string;
  readonly text: string;
  readonly icon: ReactElement;
  /** The number of waiting things, or the reason why the entry is paused. */
  readonly badge?: ReactNode;
}

export interface SideMenuSection {
  readonly id: string;
  readonly heading?: string;
  /** Draws a line above the section. */
  readonly divided?: boolean;
  readonly entries: readonly SideMenuEntry[];
}

export interface SideMenuProps {
  /** The name of the menu, for screen readers. */
  readonly label: string;
  /** Shown where nothing else names the program. */
  readonly brand?: { readonly initials: string; readonly name: string } | undefined;
  readonly sections: readonly SideMenuSection[];
  /** The entry of the current screen; null when no entry leads to it. */
  readonly current: string | null;
  readonly onOpen: (id: string) => void;
  readonly signOut: { readonly text: string; readonly onSignOut: () => void };
  /** "Asha (Manager)". */
  readonly user: string;
  /** For narrow windows: the menu lies over the page, and only while it is `open`. */
  readonly panel?: boolean;
  readonly open?: boolean;
  readonly onClose?: () => void;
  readonly kept?: KeptOffset;
}

export function SideMenu({
  label,
  brand,
  sections,
  current,
  onOpen,
  signOut,
  user,
  panel = false,
  open = false,
  onClose,
  kept,
}: SideMenuProps) {
  const list = useKeptScroll(kept, current);
  const box = useRef<HTMLDivElement>(null);
  const wasOpen = useRef(open);
  useEffect(() => {
    if (open && !wasOpen.current) (box.current?.querySelector<HTMLElement>('[aria-current]') ?? box.current)?.focus();
    wasOpen.current = open;
  }, [open]);

  const byEscape = (event: KeyboardEvent) => {
    if (!open || event.key !== 'Escape') return;
    event.stopPropagation();
    onClose?.();
  };
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Escape does the same for the keyboard */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      {panel && open && <div className="menu-scrim" onClick={onClose} />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears Escape from the buttons inside */}
      <div className={classNames('menu', panel && 'panel', open && 'open')} ref={box} tabIndex={-1} onKeyDown={byEscape}>
        {brand && (
          <div className="brand">
            <i aria-hidden="true">{brand.initials}</i>
            {brand.name}
          </div>
        )}
        <nav aria-label={label} ref={list}>
          {sections.map(({ id, heading, divided, entries }) => (
            <section key={id} className={divided ? 'divided' : undefined}>
              {heading && <h3>{heading}</h3>}
              {entries.map((entry) => (
                <button
                  key={entry.id}
                  type="button"
                  aria-current={entry.id === current ? 'page' : undefined}
                  onClick={() => onOpen(entry.id)}
                >
                  {entry.icon}
                  <span className="cut">{entry.text}</span>
                  {entry.badge}
                </button>
              ))}
            </section>
          ))}
        </nav>
        <footer>
          <button type="button" onClick={signOut.onSignOut}>
            <LogOut />
            {signOut.text}
          </button>
          <span className="cut" dir="auto" title={user}>
            {user}
          </span>
        </footer>
      </div>
    </>
  );
}
