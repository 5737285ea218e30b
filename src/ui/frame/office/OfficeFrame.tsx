// The frame of every back office page: the menu at the start, the bar above, the page below. A page passes its heading and its actions in
// their order, and the frame places them.

import { ArrowLeft, ArrowUp, Menu } from 'lucide-react';
import { type ReactNode, type UIEvent, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { SideMenu, type SideMenuProps } from './SideMenu.tsx';
import './frame.css';
import '../pages/pages.css';
import '../pages/parts.css';

export interface OfficeFrameProps {
  readonly title: ReactNode;
  /** Leads to the page before; stands before the heading. */
  readonly back?: { readonly text: string; readonly onBack: () => void };
  /** Buttons in their order. One with the class `end` begins the last group when there are many. */
  readonly actions?: ReactNode;
  /** The tools that are on every page: apps, lock, shop. */
  readonly tools?: ReactNode;
  readonly sidebar: Omit<SideMenuProps, 'panel' | 'open' | 'onClose'>;
  readonly menuLabel: string;
  readonly toTopLabel: string;
  readonly children: ReactNode;
}

const WIDE = '(min-width: 1025px)'; // from this width on the menu stands beside the page; frame.css has the same value
const FAR_PX = 300;

const isWide = () => matchMedia(WIDE).matches;
function watchWidth(onChange: () => void) {
  const width = matchMedia(WIDE);
  width.addEventListener('change', onChange);
  return () => width.removeEventListener('change', onChange);
}

export function OfficeFrame({ title, back, actions, tools, sidebar, menuLabel, toTopLabel, children }: OfficeFrameProps) {
  const [menuOpen, setMenuOpen] = useState(false);
  const [far, setFar] = useState<Element | null>(null); // the scrolled element, when its top is so far away that a button leads back to it
  const burger = useRef<HTMLButtonElement>(null);
  const heading = useRef<HTMLSpanElement>(null);

  const wide = useSyncExternalStore(watchWidth, isWide);
  useEffect(() => {
    if (wide) setMenuOpen(false);
  }, [wide]);
  useEffect(() => {
    // The control that opened this page is gone with the previous one, and so is the focus.
    if (document.activeElement === document.body && navigator.userActivation.hasBeenActive) heading.current?.focus();
  }, []);

  const closeMenu = () => {
    setMenuOpen(false);
    requestAnimationFrame(() => burger.current?.focus()); // the button can't take the focus before the menu has closed
  };
  const open = (id: string) => {
    closeMenu();
    sidebar.onOpen(id);
  };
  const noteScroll = ({ target }: UIEvent) => {
    if (target instanceof Element && target.matches('.page')) setFar(target.scrollTop > FAR_PX ? target : null);
  };

  return (
    <div className="office">
      <SideMenu {...sidebar} onOpen={open} panel={!wide} open={menuOpen} onClose={closeMenu} />
      <main className={classNames('leaf', far && 'far')} inert={menuOpen} onScrollCapture={noteScroll}>
        <header className="bar">
          {!wide && (
            <IconButton className="burger" ref={burger} label={menuLabel} onClick={() => setMenuOpen(true)}>
              <Menu />
            </IconButton>
          )}
          <h1>
            <span ref={heading} tabIndex={-1}>
              {title}
            </span>
          </h1>
          {(back || actions) && (
            <div className="acts">
              {back && (
                <Button kind="outline" size="form" className="back" onClick={back.onBack}>
                  <ArrowLeft />
                  {back.text}
                </Button>
              )}
              {actions}
              <i className="break" />
            </div>
          )}
          {tools && <div className="shell">{tools}</div>}
        </header>
        {children}
        {far && (
          <IconButton className="totop" label={toTopLabel} onClick={() => far.scrollTo({ top: 0, behavior: 'smooth' })}>
            <ArrowUp />
          </IconButton>
        )}
      </main>
    </div>
  );
}
