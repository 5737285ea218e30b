import { Bell, ShoppingBag } from 'lucide-react';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { NewOrderNotice } from './newOrderNotice.ts';

export interface NewOrderButtonsProps {
  readonly notice: NewOrderNotice;
  readonly count: number;
  /** Icons alone, where there is no room for words. Screen readers still read the words. */
  readonly compact?: boolean;
  readonly onOpen: () => void;
  readonly onUnlockSound: () => void;
}

/** "New online orders (2)". A press doesn't take the focus, so that a scanner goes on typing into the search field. */
export function NewOrderButtons({ notice, count, compact = false, onOpen, onUnlockSound }: NewOrderButtonsProps) {
  const { t } = useLanguage();
  const [banner, open] = [
    onlineOrdersText(t, count === 1 ? 'newOrderBanner' : 'newOrdersBanner', { count }),
    onlineOrdersText(t, 'open'),
  ];
  return (
    <span className="newOrders" role="status" aria-live="polite" onMouseDown={(event) => event.preventDefault()}>
      {notice.showOrders && (
        <button type="button" className="dock" title={`${banner} · ${open}`} aria-label={`${banner} · ${open}`} onClick={onOpen}>
          <ShoppingBag />
          {compact ? (
            <b>{count}</b>
          ) : (
            <>
              <b className="many">{count}</b>
              <span className="cut">{banner}</span>
              <u>{open}</u>
            </>
          )}
        </button>
      )}
      {notice.showSound && (
        <button
          type="button"
          className="dock"
          title={onlineOrdersText(t, 'soundBlocked')}
          aria-label={onlineOrdersText(t, 'soundBlocked')}
          onClick={onUnlockSound}
        >
          <Bell />
          {!compact && <span className="cut">{onlineOrdersText(t, 'soundBlocked')}</span>}
        </button>
      )}
    </span>
  );
}
