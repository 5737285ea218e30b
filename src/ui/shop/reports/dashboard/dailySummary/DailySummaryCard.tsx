import { ChevronRight, Clock, Dot, Package, ReceiptText, ShoppingCart, Star, Sunrise, Undo2, Wallet } from 'lucide-react';
import { type ReactElement, useEffect, useEffectEvent } from 'react';
import type { SummaryLine } from '../../../../../rules/shop/reports/dashboard/dailySummaryRecord.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useIsOnline } from '../../../../base/useIsOnline.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { Placeholder } from '../../../../kit/skeletons/Placeholder.tsx';
import { SkeletonBlock } from '../../../../kit/skeletons/SkeletonBlock.tsx';
import { dailySummaryText } from '../../../../locales/features/dailySummary.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import { dailySummaryView, screenOfLine, withoutOnlineOrderLinks } from './dailySummary.ts';
import { createDailySummaryDesk } from './dailySummaryDesk.ts';

export interface DailySummaryCardProps {
  /** Also the `key` of the card, so that another business gets a new one. */
  readonly businessId: number | null;
  readonly onNavigate: OnNavigate;
}

const ICONS: Readonly<Record<string, ReactElement>> = Object.freeze({
  sales: <Wallet />,
  star: <Star />,
  clock: <Clock />,
  stock: <Package />,
  dues: <ReceiptText />,
  online: <ShoppingCart />,
  refund: <Undo2 />,
});

export function DailySummaryCard({ businessId, onNavigate }: DailySummaryCardProps) {
  const { t, lang } = useLanguage();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const [desk, state] = useDesk(() => createDailySummaryDesk({ ...shop, isOnline: shop.status.isOnline }, businessId));
  const mayView = hasPermission('ACCESS_REPORT_DAILY_SALES_SUMMARY');
  useEffect(() => desk.readFor({ lang, mayView }), [desk, lang, mayView]);
  const isOnline = useIsOnline();
  const askAgain = useEffectEvent(() => {
    if (mayView && state.failed) void desk.retry(lang);
  });
  useEffect(() => {
    if (isOnline) askAgain();
  }, [isOnline]);

  const view = dailySummaryView({ ...state, mayView });
  if (view.kind === 'hidden' || state.closedOn === shop.dates.todayKey()) return null;
  const about = 'dateLocal' in view && view.dateLocal;
  const close = t('common.close');
  return (
    <Sheet
      title={dailySummaryText(t, 'title')}
      note={
        <>
          {dailySummaryText(t, 'featureName')}
          {about && (
            <>
              {' · '}
              <span className="num">{about}</span>
            </>
          )}
        </>
      }
      end={<CloseButton label={close} title={close} data-testid="daily-summary-close" onClick={desk.close} />}
      flush
    >
      {view.kind === 'loading' && (
        <Placeholder className="glance-to-come">
          <SkeletonBlock width="90%" />
          <SkeletonBlock width="75%" />
          <SkeletonBlock width="60%" />
        </Placeholder>
      )}
      {view.kind === 'firstDay' && (
        <p className="glance-said">
          <Sunrise />
          {dailySummaryText(t, 'firstDay')}
        </p>
      )}
      {'lines' in view && view.lines.length > 0 && (
        <ul className="glance">
          {withoutOnlineOrderLinks(view.lines, hasPermission('ACCESS_ONLINE_ORDER_VIEW')).map((line) => (
            <li key={line.key}>
              <Line line={line} onNavigate={onNavigate} />
            </li>
          ))}
        </ul>
      )}
      {view.kind === 'cached' && (
        <p className="glance-said">
          {view.offline && `${dailySummaryText(t, 'offline')} `}
          {dailySummaryText(t, 'updated', {
            date: `${shop.dates.formatDate(view.savedAtMs)} ${shop.dates.formatTime(view.savedAtMs)}`,
          })}
        </p>
      )}
      {view.kind === 'error' && (
        <p className="glance-said">
          {dailySummaryText(t, view.offline ? 'offline' : 'error')}
          <Button kind="outline" size="row" onClick={() => desk.retry(lang)}>
            {dailySummaryText(t, 'retry')}
          </Button>
        </p>
      )}
    </Sheet>
  );
}

function Line({ line, onNavigate }: { readonly line: SummaryLine; readonly onNavigate: OnNavigate }) {
  const screen = screenOfLine(line);
  const said = (
    <>
      {ICONS[line.icon] ?? <Dot />}
      <span dir="auto">{line.text}</span>
    </>
  );
  if (screen === null) return <div>{said}</div>;
  return (
    <button type="button" onClick={() => onNavigate(screen)}>
      {said}
      <ChevronRight className="go" />
    </button>
  );
}
