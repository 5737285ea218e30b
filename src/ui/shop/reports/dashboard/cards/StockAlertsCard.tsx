import { ChevronRight, Package, TriangleAlert } from 'lucide-react';
import type { StockAlerts } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import { formatQuantity } from '../../../../base/numbers/digits.ts';
import type { OnNavigate } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { CardBody } from './CardBody.tsx';
import { MoreLink } from './MoreLink.tsx';

export interface StockAlertsCardProps {
  readonly stock: Loaded<StockAlerts>;
  readonly onNavigate: OnNavigate;
}

const SHOWN = 5;

export function StockAlertsCard({ stock, onNavigate }: StockAlertsCardProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const title = t('dashboard.stockAlerts');
  const outOfStock = stock.state === 'ready' && hasPermission('ACCESS_REPORT_OUT_OF_STOCK') ? stock.data.outOfStock : 0;
  return (
    <Sheet
      title={title}
      note={
        outOfStock > 0 && (
          <button
            type="button"
            className="badge badge-danger"
            title={t('reports.outOfStock')}
            onClick={() => onNavigate(ScreenId.REPORT_OUT_OF_STOCK)}
          >
            {t('dashboard.outOfStock', { count: outOfStock })}
            <ChevronRight />
          </button>
        )
      }
      end={<MoreLink to={ScreenId.REPORT_STOCK_ALERT} text={t('dashboard.viewAll')} of={title} onNavigate={onNavigate} />}
      flush
    >
      <CardBody loaded={stock} lines={SHOWN} isEmpty={({ rows }) => rows.length === 0} empty={t('dashboard.noStockAlerts')}>
        {({ rows }) => (
          <ul className="rows">
            {rows.slice(0, SHOWN).map(({ productName, currentStock, sku, categoryName }, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two products may share a name, and the rows have no id
              <li key={at} className={currentStock <= 0 ? 'out' : 'few'}>
                {currentStock <= 0 ? <TriangleAlert /> : <Package />}
                <div>
                  <b dir="auto">{productName}</b>
                  <small>
                    {sku && <span className="num">SKU: {sku}</span>}
                    {sku && categoryName && ' | '}
                    <bdi>{categoryName}</bdi>
                  </small>
                </div>
                <span className="amt num">{formatQuantity(currentStock)}</span>
              </li>
            ))}
          </ul>
        )}
      </CardBody>
    </Sheet>
  );
}
