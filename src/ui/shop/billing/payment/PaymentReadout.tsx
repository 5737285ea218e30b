import { ArrowLeftRight, ChevronDown } from 'lucide-react';
import type { ReactNode } from 'react';
import { MAX_SPLIT_PARTS, MIN_SPLIT_PARTS } from '../../../../rules/shop/billing/payment/tender.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { Menu } from '../../../kit/over/Menu.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface PaymentReadoutProps {
  /** How the payment stands. */
  readonly lamp: ReactNode;
  readonly total: number;
  /** As typed. */
  readonly entry: string;
  readonly changeDue: number;
  /** Nothing is left that could be paid in cash. */
  readonly isAllTaken: boolean;
  readonly onSplit: () => void;
  readonly onSplitEqually: (parts: number) => void;
  readonly onRestInCash: () => void;
}

const PARTS = Array.from({ length: MAX_SPLIT_PARTS - MIN_SPLIT_PARTS + 1 }, (_, at) => MIN_SPLIT_PARTS + at);

/** The dark panel with the amount due, the amount handed over and the change. */
export function PaymentReadout({ lamp, total, entry, changeDue, isAllTaken, ...actions }: PaymentReadoutProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const { onSplit, onSplitEqually, onRestInCash } = actions;
  const shares = PARTS.map((count) => ({
    text: t('payment.splitEquallyInto', { count }),
    onChoose: () => onSplitEqually(count),
  }));
  return (
    <div className="readout face" data-uncovered="whole">
      <div className="fhead">
        {lamp}
        <Button kind="text" className="split-btn" onClick={onSplit}>
          <ArrowLeftRight />
          {t('payment.splitPayment')}
        </Button>
        <Menu
          align="end"
          trigger={
            <Button kind="text">
              {t('payment.splitEqually')}
              <ChevronDown />
            </Button>
          }
          groups={[shares]}
        />
        <Button kind="text" disabled={isAllTaken} onClick={onRestInCash}>
          {t('payment.restInCash')}
        </Button>
      </div>
      <div className="cells">
        <div>
          <span>{t('payment.totalDue')}</span>
          <MoneyFigure amount={money.formatMoney(total)} />
        </div>
        <output className={entry === '' ? 'entry none' : 'entry'} aria-label={t('payment.amount')}>
          <MoneyFigure amount={money.currencyPrefix() + (entry || money.zeroMoneyText())} />
          <i className="caret" />
        </output>
        {changeDue > 0 && (
          <div className="back">
            <span>{t('payment.changeDue')}</span>
            <MoneyFigure amount={money.formatMoney(changeDue)} />
          </div>
        )}
      </div>
    </div>
  );
}
