import { denominationsFor } from '../../../../rules/shop/billing/payment/cashNotes.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface CashDenominationsProps {
  readonly onSelect: (amount: number) => void;
  /** What would settle the bill. */
  readonly exactAmount: number;
  /** The note that is highlighted. */
  readonly selected: number | null;
}

/** The notes that a customer is likely to hand over: one tap takes the money. */
export function CashDenominations({ onSelect, exactAmount, selected }: CashDenominationsProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const isExact = exactAmount > 0 && selected === exactAmount;
  return (
    <div className="notes">
      {denominationsFor(money.rawCurrencySetting()).map((note) => (
        <Button key={note} className="mid" on={selected === note && !isExact} onClick={() => onSelect(note)}>
          <MoneyFigure amount={money.formatMoney(note)} inButton />
        </Button>
      ))}
      <Button className="mid exact" on={isExact} onClick={() => onSelect(exactAmount)}>
        {t('payment.exact')}
      </Button>
    </div>
  );
}
