// The page for the billing layout. Each change is shown at once and saved in the background, one after the other. The page shows the saved
// layout with all changes applied that are still being saved, so a failed change is undone without touching the others.

import { ApiError } from '../../base/api/apiError.ts';
import { createView } from '../../base/desk.ts';
import { failedWith, type Outcome, SAVED } from '../../base/outcome/outcome.ts';
import { BillingLayoutKey, isLayoutSavedInDb } from '../../base/settings/businessSettings.ts';
import type { Shop } from '../../base/shop.ts';
import {
  type BillingLayout,
  billingLayoutBody,
  type CounterLayout,
  MAX_REDIRECT_SECONDS,
  readBillingLayout,
  readCounterLayout,
  USUAL_REDIRECT_SECONDS,
} from './billingLayout.ts';

export interface BillingLayoutView {
  readonly layout: BillingLayout;
  readonly counter: CounterLayout;
  /** The text in the field. */
  readonly seconds: string;
  /** False when the server can't store the layout yet, but only the shop's type of billing screen. */
  readonly isReady: boolean;
  readonly outcome: Outcome | null;
}

export type BillingLayoutDeps = Pick<Shop, 'settings' | 'display'> & { readonly calls: Pick<Shop['calls'], 'settings'> };

const NOT_READY: Outcome = { isSaved: false, text: 'settingsScreens.notReady' };

const secondsText = ({ autoRedirectSeconds }: BillingLayout) => String(autoRedirectSeconds || USUAL_REDIRECT_SECONDS);

const outcomeOf = (error: unknown): Outcome =>
  error instanceof ApiError && error.reason === 'billingLayoutNotReady'
    ? NOT_READY
    : failedWith(error, 'settingsScreens.saveFailed');

export function createBillingLayoutDesk({ settings, display, calls }: BillingLayoutDeps) {
  const isReady = () => String(settings.readBusinessSetting(BillingLayoutKey.IN_DB)) === '1';
  let saved = readBillingLayout(settings, display);
  let waiting: readonly Partial<BillingLayout>[] = []; // the changes that are still being saved, in their order
  let isTouched = false;
  const { change, ...shown } = createView<BillingLayoutView>({
    layout: saved,
    counter: readCounterLayout(display),
    seconds: secondsText(saved),
    isReady: isReady(),
    outcome: null,
  });

  const show = () => change({ layout: Object.assign({}, saved, ...waiting), isReady: isReady() });

  async function load(): Promise<void> {
    await calls.settings.businessSettingsWithin();
    if (isTouched) return;
    saved = readBillingLayout(settings, display);
    show();
    change({ seconds: secondsText(saved) });
  }

  async function save(changes: Partial<BillingLayout>): Promise<void> {
    let outcome = SAVED;
    try {
      await calls.settings.editBillingLayout(() => {
        const isFirst = isReady() && !isLayoutSavedInDb(settings.businessSettingsOrEmpty()); // then this till's choices are uploaded too
        return { ...(isFirst && display.readLocalDisplayPrefs()), ...billingLayoutBody(changes) };
      });
      saved = { ...saved, ...changes };
    } catch (error) {
      outcome = outcomeOf(error);
    }
    waiting = waiting.filter((other) => other !== changes);
    show();
    if (!outcome.isSaved && changes.autoRedirectSeconds !== undefined) change({ seconds: secondsText(shown.view().layout) });
    change({ outcome: { ...outcome } });
  }

  /** Resolves when the change is saved, or undone after a failure. */
  function set(changes: Partial<BillingLayout>): Promise<void> {
    const isLayoutAlone = Object.keys(changes).every((field) => field === 'homeScreenLayoutType');
    if (!isReady() && !isLayoutAlone) {
      change({ outcome: { ...NOT_READY } });
      return Promise.resolve();
    }
    isTouched = true;
    waiting = [...waiting, changes];
    show();
    return save(changes);
  }

  const typedSeconds = (whenEmpty: number) => {
    const typed = Number.parseInt(shown.view().seconds, 10);
    return Number.isNaN(typed) ? whenEmpty : Math.min(MAX_REDIRECT_SECONDS, Math.max(1, typed));
  };

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    set,
    typeSeconds: (seconds: string) => change({ seconds }),
    /** Called when the user leaves the field. */
    async settleSeconds(): Promise<void> {
      const autoRedirectSeconds = typedSeconds(1);
      change({ seconds: String(autoRedirectSeconds) });
      if (autoRedirectSeconds !== shown.view().layout.autoRedirectSeconds) await set({ autoRedirectSeconds });
    },
    async switchRedirect(on: boolean): Promise<void> {
      if (!on) return set({ autoRedirectSeconds: 0 });
      const autoRedirectSeconds = typedSeconds(USUAL_REDIRECT_SECONDS);
      change({ seconds: String(autoRedirectSeconds) });
      return set({ autoRedirectSeconds });
    },
    /** Applies to this till only, and at once. */
    setCounter(choice: Partial<CounterLayout>): void {
      const { rightHandUx, showProductImage, cardSize, cartDisplay, showCartImage } = choice;
      if (rightHandUx !== undefined) display.setRightHandUx(rightHandUx);
      if (showProductImage !== undefined) display.setShowProductImage(showProductImage);
      if (cardSize !== undefined) display.setCardSize(cardSize);
      if (cartDisplay !== undefined) display.setCartDisplay(cartDisplay);
      if (showCartImage !== undefined) display.setShowCartImage(showCartImage);
      if (choice.counterTableLayout !== undefined) display.setCounterTableLayout(choice.counterTableLayout);
      if (choice.changeDueToastCorner !== undefined) display.setChangeDueToastCorner(choice.changeDueToastCorner);
      const counter = readCounterLayout(display);
      const isKept = JSON.stringify({ ...counter, ...choice }) === JSON.stringify(counter); // false when the storage is full
      change({ counter, outcome: isKept ? { ...SAVED } : { isSaved: false, text: 'settingsScreens.saveFailed' } });
    },
  });
}

export type BillingLayoutDesk = ReturnType<typeof createBillingLayoutDesk>;
