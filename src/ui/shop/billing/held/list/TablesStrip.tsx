import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { BillGroup } from './groupHeldBills.ts';
import { totalOfBills } from './heldFigures.ts';
import { billsText } from './heldWords.ts';

export interface TablesStripProps {
  readonly tables: readonly BillGroup[];
  readonly onOpen: (table: BillGroup) => void;
}

/** All tables, each with its open bills and their total. */
export function TablesStrip({ tables, onOpen }: TablesStripProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <nav className="tables" aria-label={t('billing.chooseTable')}>
      {tables.map((table) => (
        <Button key={table.key} disabled={table.bills.length === 0} onClick={() => onOpen(table)}>
          <b dir="auto">{table.title}</b>
          <span className="tx"> · </span>
          {table.bills.length === 0 ? (
            <span>{t('orders.tableFree')}</span>
          ) : (
            <span>
              {`${billsText(t, table.bills.length)} · `}
              <Money amount={formatMoney(totalOfBills(table.bills.map(({ bill }) => bill)))} />
            </span>
          )}
        </Button>
      ))}
    </nav>
  );
}
