import { useEffect } from 'react';
import { HELP_PAGE_URL } from '../../contracts/channels.ts';
import { useShop } from '../base/ShopProvider.tsx';
import { ScreenId } from '../base/screenId.ts';

const LAST_OPENED = 'userGuideOpenedAt';
const SAME_PRESS_MS = 1500;

/** Opens the user guide outside of the program and returns to the previous screen. */
export function UserGuide() {
  const { session, clock } = useShop();
  useEffect(() => {
    const now = clock.now();
    if (now - Number(session.get(LAST_OPENED)) >= SAME_PRESS_MS) {
      session.set(LAST_OPENED, String(now));
      window.open(HELP_PAGE_URL, '_blank', 'noopener');
    }
    if (history.length > 1) history.back();
    else location.replace(`#${ScreenId.DASHBOARD}`);
  }, [session, clock]);
  return null;
}
