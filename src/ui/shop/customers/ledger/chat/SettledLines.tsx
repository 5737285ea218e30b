import type { SettlementBreakdown } from '../../../../../rules/shop/customers/settlementBreakdown.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { LedgerRowWords } from '../rowWords.ts';

export interface SettledLinesProps {
  readonly settled: SettlementBreakdown;
  readonly words: LedgerRowWords;
}

/** The bills that a payment was used for, as many as there is room for. */
export function SettledLines({ settled: { shownBills, moreBills, advance, inlineBill }, words }: SettledLinesProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  if (inlineBill) {
    return (
      <ul>
        <li>{t('customers.rowForBill', { bill: words.lineLabel(inlineBill) })}</li>
      </ul>
    );
  }
  return (
    <ul>
      {shownBills.map((bill, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same bill may be named twice
        <li key={at}>
          <span>{words.lineLabel(bill)}</span>
          <Money amount={formatMoney(bill.amount)} />
        </li>
      ))}
      {moreBills > 0 && (
        <li>{t(moreBills === 1 ? 'customers.moreBillsOne' : 'customers.moreBillsMany', { count: moreBills })}</li>
      )}
      {advance && (
        <li>
          <span>{words.lineLabel(advance)}</span>
          <Money amount={formatMoney(advance.amount)} />
        </li>
      )}
    </ul>
  );
}
