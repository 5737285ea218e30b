import { Fragment } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { BillGroup } from './groupHeldBills.ts';
import { AgeBadge, HeldTime } from './HeldTime.tsx';
import { itemCountOf, totalOfBills } from './heldFigures.ts';
import { billsText, itemsText } from './heldWords.ts';

export interface TableGroupCardProps {
  readonly group: BillGroup;
  readonly now: number;
  readonly onOpen: () => void;
}

/** The bills of one table that was split between its guests. */
export function TableGroupCard({ group, now, onOpen }: TableGroupCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const bills = group.bills.map(({ bill }) => bill);
  const { heldAt } = bills[0]!;
  const count = bills.reduce((sum, bill) => sum + itemCountOf(bill), 0);
  return (
    <article className="held many" aria-label={group.title}>
      <header>
        <h2 className="cut" dir="auto" title={group.title}>
          {group.title}
        </h2>
        <span className="count">{billsText(t, bills.length)}</span>
      </header>
      <HeldTime heldAt={heldAt} now={now} />
      <div className="amt">
        <MoneyFigure amount={formatMoney(totalOfBills(bills))} />
        <span>{itemsText(t, count)}</span>
      </div>
      <p className="pre">
        {group.bills.map(({ bill, name }, at) => (
          <Fragment key={String(bill.holdId)}>
            {at > 0 && ', '}
            <bdi>{name}</bdi>
            {' · '}
            <Money amount={formatMoney(bill.total)} />
          </Fragment>
        ))}
      </p>
      <div className="tags">
        <AgeBadge heldAt={heldAt} now={now} />
      </div>
      <footer>
        <Button className="all" onClick={onOpen}>
          {t('orders.showBills')}
        </Button>
      </footer>
    </article>
  );
}
