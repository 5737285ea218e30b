import type { SyncStatusStore } from '../../../base/status/syncStatusStore.ts';
import type { OrderPage } from '../orderPage.ts';

export function createOrderPage(page: Window, { isOnline, watchOnline }: SyncStatusStore): OrderPage {
  const on = (target: EventTarget, events: readonly string[], listener: (event: Event) => void) => {
    for (const event of events) target.addEventListener(event, listener);
    return () => {
      for (const event of events) target.removeEventListener(event, listener);
    };
  };
  const isVisible = () => page.document.visibilityState !== 'hidden';
  return Object.freeze<OrderPage>({
    isVisible,
    isOnline,
    onReturn(listener) {
      const look = () => isVisible() && listener();
      const ends = [on(page.document, ['visibilitychange'], look), on(page, ['focus'], look)];
      return () => {
        for (const end of ends) end();
      };
    },
    onNetwork: watchOnline,
    onLeave: (listener) => on(page, ['pagehide'], listener),
    onBack: (listener) => on(page, ['pageshow'], (event) => 'persisted' in event && event.persisted === true && listener()),
  });
}
