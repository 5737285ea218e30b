import type { HeldBill, Table } from '../../../../base/bills/storedBills.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { totalOfBills } from './heldFigures.ts';
import { billsText } from './heldWords.ts';

export interface TablesStripProps {
  readonly tables: readonly { readonly table: Table; readonly bills: readonly HeldBill[] }[];
  readonly onOpen: (bills: readonly HeldBill[]) => void;
}

/** All tables in one look: who sits, and for how much. */
export function TablesStrip({ tables, onOpen }: TablesStripProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <nav className="tables" aria-label={t('billing.chooseTable')}>
      {tables.map(({ table, bills }) => (
        <Button key={table.id} disabled={bills.length === 0} onClick={() => onOpen(bills)}>
          <b dir="auto">{table.name}</b>
          <span className="tx"> · </span>
          {bills.length === 0 ? (
            <span>{t('orders.tableFree')}</span>
          ) : (
            <span>
              {`${billsText(t, bills.length)} · `}
              <Money amount={formatMoney(totalOfBills(bills))} />
            </span>
          )}
        </Button>
      ))}
    </nav>
  );
}
