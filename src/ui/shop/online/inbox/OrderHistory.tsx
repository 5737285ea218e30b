import type { OnlineOrderEvent } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { onlineStatusLook, reasonKeyOf } from '../orderLists.ts';
import { onlineOrderEventWordKey } from './orderItems.ts';

/** Who did what with an order, and when. */
export function OrderHistory({ events }: { readonly events: readonly OnlineOrderEvent[] }) {
  const { t } = useLanguage();
  if (events.length === 0) return null;
  const wordsOf = ({ status, kind, reasonCode, reasonText, note, userName, deviceName, atLocal }: OnlineOrderEvent) => {
    const reasonKey = reasonKeyOf(reasonCode);
    return [
      onlineOrdersText(t, status ? onlineStatusLook({ status, reasonCode: null }).wordKey : onlineOrderEventWordKey(kind)),
      reasonKey ? onlineOrdersText(t, reasonKey) : reasonText,
      note && `“${note}”`,
      userName,
      deviceName,
      atLocal,
    ].filter((word) => word !== null);
  };
  return (
    <>
      <h3>{onlineOrdersText(t, 'detailEvents')}</h3>
      <ul className="events">
        {events.map((event, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: nothing is ever put between them
          <li key={at}>
            {wordsOf(event).map((word, place) => (
              <span key={word}>
                {place > 0 && ' · '}
                <bdi>{word}</bdi>
              </span>
            ))}
          </li>
        ))}
      </ul>
    </>
  );
}
