import type { TopItemRow } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import { formatQuantity } from '../../../../base/numbers/digits.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../../base/screenData.ts';
import type { ScreenId } from '../../../../base/screenId.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import type { TextKey } from '../../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { CardBody } from './CardBody.tsx';
import { inTurn, share } from './colours.ts';
import { MoreLink } from './MoreLink.tsx';

export interface TopItemsCardProps {
  readonly title: string;
  readonly empty: string;
  /** The key of a text with `{count}`. */
  readonly countKey: TextKey;
  readonly colours: readonly string[];
  readonly more: ScreenId;
  readonly items: Loaded<readonly TopItemRow[]>;
  readonly onNavigate: OnNavigate;
}

const SHOWN = 5;

/** The products, or the categories, that sell best. */
export function TopItemsCard({ title, empty, countKey, colours, more, items, onNavigate }: TopItemsCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <Sheet title={title} end={<MoreLink to={more} text={t('dashboard.viewAll')} of={title} onNavigate={onNavigate} />} flush>
      <CardBody loaded={items} lines={SHOWN} isEmpty={(rows) => rows.length === 0} empty={empty}>
        {(rows) => {
          const best = rows.slice(0, SHOWN);
          const largest = Math.max(1, ...best.map(({ amount }) => amount));
          return (
            <ol className="rows">
              {best.map(({ name, amount, quantity }, at) => (
                <li key={name}>
                  <span className="rank">{at + 1}</span>
                  <div>
                    <b dir="auto">{name}</b>
                    <div className="meter" style={share(inTurn(colours, at), Math.max(0, Math.round((amount / largest) * 100)))}>
                      <i />
                    </div>
                  </div>
                  <span className="amt">
                    <Money amount={formatMoney(amount)} />
                    <small>{t(countKey, { count: formatQuantity(quantity) })}</small>
                  </span>
                </li>
              ))}
            </ol>
          );
        }}
      </CardBody>
    </Sheet>
  );
}
