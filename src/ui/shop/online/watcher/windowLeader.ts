// The program can show a shop in several windows. One of them asks for new orders and rings, and the others hear from it: the one that was
// used last, for that is where somebody looks. Each works it out for itself from what all tell each other.

import type { Clock } from '../../../../contracts/clock.ts';
import type { OrderCount } from '../../../../rules/shop/online/orderCount.ts';

/** As a window tells of itself. */
export interface WindowSign {
  readonly id: string;
  readonly visible: boolean;
  /** Epoch ms; 0 before anybody was in it. */
  readonly focusedAt: number;
}

export type WindowMessage =
  | { readonly type: 'hb'; readonly window: WindowSign }
  | { readonly type: 'bye'; readonly id: string }
  | { readonly type: 'count'; readonly data: OrderCount }
  | { readonly type: 'poke' };

export interface WindowChannel {
  post(message: WindowMessage): void;
  /** Gives what ends it. */
  onMessage(listener: (message: WindowMessage) => void): () => void;
}

export interface KnownWindow extends WindowSign {
  /** When it was heard last, on this window's own monotonic time: a clock that is put back silences nobody. */
  readonly heardAt: number;
}

const VISIBLE_SILENCE_MS = 12_000;
const HIDDEN_SILENCE_MS = 180_000; // the browser lets hidden pages work once a minute

const byFocus = (one: KnownWindow, other: KnownWindow) => other.focusedAt - one.focusedAt || (one.id < other.id ? -1 : 1);

/** Null when none has been heard lately. */
function pickLeaderTab(windows: readonly KnownWindow[], now: number): string | null {
  const inOrder = [...windows].sort(byFocus);
  const heardWithin = (limit: number) => (one: KnownWindow) => now - one.heardAt <= limit;
  const seen = inOrder.filter(({ visible }) => visible).find(heardWithin(VISIBLE_SILENCE_MS));
  return (seen ?? inOrder.find(heardWithin(HIDDEN_SILENCE_MS)))?.id ?? null;
}

export interface WindowLeader {
  isLeader(): boolean;
  /** Tells the others that this window is there. */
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
