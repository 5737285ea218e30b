import type { PageLife } from '../pageLife.ts';

const ACTIVITY = ['pointerdown', 'keydown', 'touchstart', 'wheel', 'scroll'];

export function createPageLife(page: Window): PageLife {
  return Object.freeze<PageLife>({
    onActivity(listener) {
      for (const event of ACTIVITY) page.addEventListener(event, listener, { passive: true, capture: true });
      return () => {
        for (const event of ACTIVITY) page.removeEventListener(event, listener, { capture: true });
      };
    },
    onReturn(listener) {
      const onVisible = () => page.document.visibilityState === 'visible' && listener();
      page.addEventListener('focus', listener);
      page.document.addEventListener('visibilitychange', onVisible);
      return () => {
        page.removeEventListener('focus', listener);
        page.document.removeEventListener('visibilitychange', onVisible);
      };
    },
  });
}
