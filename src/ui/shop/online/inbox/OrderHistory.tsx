import { type JsonRecord, text } from '../../../../rules/values.ts';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { onlineStatusLook, reasonKeyOf } from '../orderLists.ts';
import { onlineOrderEventWordKey } from './orderItems.ts';

/** Who did what with an order, and when. */
export function OrderHistory({ events }: { readonly events: readonly JsonRecord[] }) {
  const { t } = useLanguage();
  if (events.length === 0) return null;
  const wordsOf = (event: JsonRecord) => {
    const status = event.toStatusId ?? event.toStatus;
    const reasonKey = reasonKeyOf(event.reasonCode);
    const note = text(event.note);
    return [
      onlineOrdersText(t, status == null ? onlineOrderEventWordKey(event.kind) : onlineStatusLook({ status }).wordKey),
      reasonKey ? onlineOrdersText(t, reasonKey) : text(event.reasonText),
      note && `“${note}”`,
      text(event.userName),
      text(event.deviceName),
      text(event.atLocal) ?? text(event.timeLocal),
    ].filter((word): word is string => Boolean(word));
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
