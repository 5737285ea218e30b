// The program's menu. A browser window has no menu that the program could fill, so some entries have a key that works everywhere,
// and the others open in a box. Shops find those inside their pages too.

import { noteLoss } from '../core/quietly.ts';
import type { PageWindow, Shortcut } from '../platform/index.ts';
import type { AppDialogs } from './appDialogs.ts';

export interface MenuItem {
  readonly label: string;
  readonly run: () => unknown;
}

export interface AppMenuDeps {
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly appWindow: () => PageWindow | null;
  readonly about: { readonly version: string; readonly profile: string; readonly apiOrigin: string };
  /** Only on a development or test computer. */
  readonly ownerItems: readonly MenuItem[];
  /** True while a user is signed in. Items of a user who has left are kept, but must not be shown to anybody else. */
  readonly isSignedIn: () => boolean;
  readonly openSyncProblems: () => unknown;
  readonly printItems: () => readonly MenuItem[];
  /** None while the program has no updates. */
  readonly updateItems: readonly MenuItem[];
  readonly showApps: () => unknown;
  /** Monotonic, in ms. */
  readonly elapsed: () => number;
}

export interface AppMenu {
  readonly desktop: () => readonly MenuItem[];
  readonly help: () => readonly MenuItem[];
  open(): Promise<void>;
  openSyncProblems(): Promise<void>;
}

export interface MenuKeysDeps {
  readonly isDevelopment: boolean;
  readonly openMenu: () => unknown;
  readonly openSyncProblems: () => unknown;
  readonly quit: () => unknown;
}

/** Zoom keys are not listed, because the browser handles them. */
export function menuKeys({ isDevelopment, openMenu, openSyncProblems, quit }: MenuKeysDeps): Shortcut[] {
  const keys: Shortcut[] = [
    { code: 'F11', run: 'browser' }, // full screen; like F10, it goes to the screen first when the screen uses it
    { code: 'F10', run: openMenu, pageFirst: true },
    { code: 'KeyU', ctrl: true, shift: true, run: openSyncProblems, pageFirst: true },
    { code: 'KeyQ', ctrl: true, run: quit },
  ];
  if (!isDevelopment) return keys;
  const reload = (window: PageWindow) => void window.reload().catch(noteLoss); // a reload by the browser would count as closing
  return [
    ...keys,
    { code: 'KeyR', ctrl: true, run: reload },
    { code: 'KeyR', ctrl: true, shift: true, run: reload },
    { code: 'KeyI', ctrl: true, shift: true, run: 'browser' },
  ];
}

// The shortest time after which a till locks itself: a later choice may come from somebody else, so it is ignored.
const CHOICE_MS = 60_000;

export function aboutText({ version, profile, apiOrigin }: AppMenuDeps['about']): { message: string; detail: string } {
  return { message: `Zelmar POS ${version}`, detail: `Version ${version} (${profile})\nServer: ${apiOrigin}` };
}

export function createAppMenu(deps: AppMenuDeps): AppMenu {
  const { dialogs, appWindow, about } = deps;

  async function showAbout(): Promise<void> {
    await dialogs.box(appWindow(), { type: 'info', ...aboutText(about), buttons: ['OK'] });
  }

  const ofShop = (run: () => unknown) => async () => {
    if (deps.isSignedIn()) await run();
    else await dialogs.box(appWindow(), { type: 'info', message: 'Please sign in first.', buttons: ['OK'] });
  };
  const openSyncProblems = ofShop(deps.openSyncProblems);
  // One of these items opens the drawer, so a user must be signed in.
  const printItems = () => deps.printItems().map(({ label, run }) => ({ label, run: ofShop(run) }));
  const desktop = () => [...deps.ownerItems, { label: 'Sync problems', run: openSyncProblems }, ...printItems()];
  const help = () => [
    { label: 'Get the apps', run: deps.showApps },
    ...deps.updateItems,
    { label: 'About Zelmar POS', run: showAbout },
  ];

  async function choose(message: string, items: readonly MenuItem[]): Promise<void> {
    const buttons = ['Close', ...items.map(({ label }) => label)];
    const shownAt = deps.elapsed();
    const choice = await dialogs.box(appWindow(), { type: 'info', message, buttons, defaultId: 0, cancelId: 0 });
    if (deps.elapsed() - shownAt < CHOICE_MS) await items[choice - 1]?.run();
  }

  return Object.freeze<AppMenu>({
    desktop,
    help,
    openSyncProblems,
    open: () =>
      choose('Menu', [
        { label: 'Desktop', run: () => choose('Desktop', desktop()) },
        { label: 'Help', run: () => choose('Help', help()) },
      ]),
  });
}
