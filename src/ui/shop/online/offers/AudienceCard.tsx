import { Cake, Check } from 'lucide-react';
import type { ReactNode } from 'react';
import type { OffersAudienceItem } from '../../../../rules/shop/online/offersAudience.ts';
import { utcStamp } from '../../../../rules/values.ts';
import { useDates } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../../kit/fields/SearchInput.tsx';
import { offersText } from '../../../locales/features/offers.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import { Bubble, type OfferCardProps } from './ComposerCard.tsx';
import { OffersFilter, offerRowStatus } from './offerAudience.ts';
import type { OffersView } from './offersDesk.ts';
import { hasShareMessage } from './offerTemplates.ts';

export interface AudienceCardProps extends OfferCardProps {
  /** The name of the one customer for whom the screen was opened. */
  readonly customerName: string;
  readonly onAddCustomer: () => void;
}

export function AudienceCard({ desk, view, personal, customerName, onAddCustomer }: AudienceCardProps) {
  const { t, lang } = useLanguage();
  const { rows, audience, isLoading, list } = view;
  return (
    <Sheet title={offersText(t, 'sendToOne')} flush>
      <div className="whom">
        {view.customerId === null ? (
          <>
            <SegmentedChoice
              label={offersText(t, 'sendToOne')}
              value={view.filter}
              onChange={desk.setFilter}
              options={[
                { value: OffersFilter.ALL, text: offersText(t, 'filterAll') },
                { value: OffersFilter.BIRTHDAYS, text: withoutSign(offersText(t, 'filterBirthdays')) },
              ]}
            />
            <SearchInput
              size="form"
              label={offersText(t, 'search')}
              placeholder={offersText(t, 'search')}
              clearLabel={t('customers.clear')}
              value={view.search}
              onChange={desk.typeSearch}
            />
          </>
        ) : (
          <>
            <span className="tag">
              {offersText(t, 'selectedCustomer')}: <bdi>{customerName}</bdi>
            </span>
            <Button kind="outline" size="row" onClick={desk.showAll}>
              {offersText(t, 'clearSelected')}
            </Button>
          </>
        )}
        {hasShareMessage(view.template) && <Bubble text={personal} />}
      </div>
      <div className="people" aria-busy={useAfter(isLoading)}>
        {list === 'ready' ? (
          <>
            <ul>
              {rows.map((row) => (
                <Customer
                  key={row.customerId}
                  row={row}
                  openedAt={view.opened[row.customerId]}
                  onSend={() => desk.send(row, lang)}
                />
              ))}
            </ul>
            {audience?.hasMore && (
              <Button kind="outline" size="form" disabled={isLoading} onClick={desk.showMore}>
                {offersText(t, 'loadMore')}
              </Button>
            )}
          </>
        ) : (
          <Nobody view={view} onRetry={desk.retry} onAddCustomer={onAddCustomer} />
        )}
      </div>
      {list === 'ready' && audience && (
        <footer>
          <p>
            {offersText(t, 'counts', { withPhone: audience.withPhone, skipped: audience.skippedNoPhone })}
            {audience.optedOut > 0 && ` · ${offersText(t, 'countsOptedOut', { count: audience.optedOut })}`}
          </p>
          <p>{offersText(t, 'openedNote')}</p>
        </footer>
      )}
    </Sheet>
  );
}

interface CustomerProps {
  readonly row: OffersAudienceItem;
  /** When his chat was opened last, in epoch ms; undefined when that was long ago or never. */
  readonly openedAt: number | undefined;
  readonly onSend: () => void;
}

function Customer({ row, openedAt, onSend }: CustomerProps) {
  const { t } = useLanguage();
  const { formatTime } = useDates();
  const { canSend, statusKey } = offerRowStatus(row);
  return (
    <li className={canSend ? undefined : 'off'}>
      <div>
        <b>
          <bdi>{row.name}</bdi>
          {row.birthdayToday && <Cake aria-label={offersText(t, 'template.birthday')} />}
        </b>
        <small>{row.phone ? <bdi dir="ltr">{row.phone}</bdi> : offersText(t, 'noPhone')}</small>
      </div>
      {openedAt !== undefined && (
        <small className="opened">
          <Check />
          {offersText(t, 'openedAt', { time: formatTime(utcStamp(openedAt)) })}
        </small>
      )}
      {statusKey ? (
        <span className="why">{offersText(t, statusKey)}</span>
      ) : (
        <Button kind="outline" size="row" onClick={onSend}>
          {offersText(t, 'send')}
        </Button>
      )}
    </li>
  );
}

interface NobodyProps {
  readonly view: OffersView;
  readonly onRetry: () => void;
  readonly onAddCustomer: () => void;
}

/** Explains why there are no rows, with a button that helps. */
function Nobody({ view: { list, isLoading }, onRetry, onAddCustomer }: NobodyProps): ReactNode {
  const { t } = useLanguage();
  if (list === null || list === 'ready') return <p role="status">…</p>;
  const isFailed = list === 'offline' || list === 'error';
  return (
    <EmptyState compact title={offersText(t, list)}>
      {isFailed && (
        <Button kind="outline" size="form" busy={isLoading} onClick={onRetry}>
          {offersText(t, 'retry')}
        </Button>
      )}
      {list === 'emptyNoPhone' && (
        <Button kind="next" size="form" onClick={onAddCustomer}>
          {offersText(t, 'addCustomer')}
        </Button>
      )}
    </EmptyState>
  );
}
