// A shop can be open in several windows. Only one of them asks for new orders and rings, and the others hear from it: the one that was used
// last, because that is where somebody looks. Each window works out which one that is from the messages that all of them send.

import type { Clock } from '../../../../contracts/clock.ts';
import type { OrderCount } from '../../../../rules/shop/online/orderCount.ts';

/** What a window tells the others about itself. */
export interface WindowSign {
  readonly id: string;
  readonly visible: boolean;
  /** When it had the focus last, in epoch ms; 0 for never. */
  readonly focusedAt: number;
}

export type WindowMessage =
  | { readonly type: 'hb'; readonly window: WindowSign }
  | { readonly type: 'bye'; readonly id: string }
  | { readonly type: 'count'; readonly data: OrderCount }
  | { readonly type: 'poke' };

export interface WindowChannel {
  post(message: WindowMessage): void;
  /** Returns the function that removes the listener. */
  onMessage(listener: (message: WindowMessage) => void): () => void;
}

export interface KnownWindow extends WindowSign {
  /** When this window heard from it last, by the monotonic clock: setting the computer's time back must not silence anybody. */
  readonly heardAt: number;
}

const VISIBLE_SILENCE_MS = 12_000;
const HIDDEN_SILENCE_MS = 180_000; // ms; the browser lets a hidden page run only once a minute

const byFocus = (one: KnownWindow, other: KnownWindow) => other.focusedAt - one.focusedAt || (one.id < other.id ? -1 : 1);

/** The id of the window that asks and rings; null when none was heard lately. */
function pickLeaderTab(windows: readonly KnownWindow[], now: number): string | null {
  const inOrder = [...windows].sort(byFocus);
  const heardWithin = (limit: number) => (one: KnownWindow) => now - one.heardAt <= limit;
  const seen = inOrder.filter(({ visible }) => visible).find(heardWithin(VISIBLE_SILENCE_MS));
  return (seen ?? inOrder.find(heardWithin(HIDDEN_SILENCE_MS)))?.id ?? null;
}

export interface WindowLeader {
  isLeader(): boolean;
  /** Tells the others that this window is open. */
  beat(): void;
  noteFocus(): void;
  /** True when the window was not known before. */
  heard(window: WindowSign): boolean;
  gone(id: string): void;
  leave(): void;
}

export interface WindowLeaderDeps {
  readonly id: string;
  readonly channel: WindowChannel;
  readonly isVisible: () => boolean;
  readonly clock: Clock;
}

export function createWindowLeader({ id, channel, isVisible, clock }: WindowLeaderDeps): WindowLeader {
  const others = new Map<string, KnownWindow>();
  let focusedAt = isVisible() ? clock.now() : 0;
  const own = (): WindowSign => ({ id, visible: isVisible(), focusedAt });

  return Object.freeze<WindowLeader>({
    isLeader() {
      const now = clock.elapsed();
      return pickLeaderTab([...others.values(), { ...own(), heardAt: now }], now) === id;
    },
    beat: () => channel.post({ type: 'hb', window: own() }),
    noteFocus() {
      focusedAt = clock.now();
    },
    heard(window) {
      const isNew = !others.has(window.id);
      others.set(window.id, { ...window, heardAt: clock.elapsed() });
      return isNew;
    },
    gone: (other) => void others.delete(other),
    leave: () => channel.post({ type: 'bye', id }),
  });
}
