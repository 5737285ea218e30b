import { useRef, useState } from 'react';
import { useMoney, useSettings } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { LinesAndExtras } from '../../cart/cartBill.ts';
import { heldBillTotal, planSplitBills, type Recalculate } from './planSplitBills.ts';
import { SplitLineRow } from './SplitLineRow.tsx';
import type { SplitMoves } from './splitBill.ts';
import './splitBill.css';

export interface SplitBillDialogProps extends LinesAndExtras {
  readonly recalc: Recalculate;
  readonly formatCurrency: (amount: number) => string;
  readonly onSave: (moves: SplitMoves) => void;
  readonly onClose: () => void;
}

const NO_MOVES: SplitMoves = new Map();
const AMOUNT = '\n'; // stands in the text where the amount is drawn

/** Splits the lines of a bill between guests. Bill 1 stays on the screen. */
export function SplitBillDialog({ recalc, formatCurrency, onSave, onClose, ...bill }: SplitBillDialogProps) {
  const { t } = useLanguage();
  const settings = useSettings();
  const decimals = useMoney().getMoneyDecimals();
  const [moves, setMoves] = useState(NO_MOVES);
  const [count, setCount] = useState(2);
  const [selected, setSelected] = useState(1);
  const first = useRef<HTMLButtonElement>(null);
  const { kept, newBills } = planSplitBills(bill, moves, recalc, decimals);

  const totalOf = (index: number) => {
    const part = index === 0 ? kept : newBills.find((other) => other.bill === index);
    return part ? heldBillTotal(part, settings.roundOffSetting(), decimals) : 0;
  };
  const addBill = () => {
    setCount(count + 1);
    setSelected(count);
  };
  const buttons = (
    <>
      <Button kind="outline" onClick={onClose}>
        {t('common.cancel')}
      </Button>
      <Button kind="next" disabled={kept.items.length === 0 || newBills.length === 0} onClick={() => onSave(moves)}>
        {t('billing.splitSave')}
      </Button>
    </>
  );

  return (
    <Dialog open onClose={onClose} className="split-bill" title={t('billing.splitBill')} initialFocus={first} footer={buttons}>
      <div className="quick wrapit">
        {Array.from({ length: count }, (_, index) => {
          const [before, after] = t('billing.splitBillChip', { num: index + 1, amount: AMOUNT }).split(AMOUNT);
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: a bill is its number
            <Button key={index} disabled={index === 0} on={index === selected} onClick={() => setSelected(index)}>
              <span>
                {before}
                <Money amount={formatCurrency(totalOf(index))} />
                {after}
              </span>
            </Button>
          );
        })}
        <Button kind="outline" onClick={addBill}>
          {`+ ${t('billing.splitAddBill')}`}
        </Button>
      </div>
      <p className="muted">{t('billing.splitHint')}</p>
      <ol className="picklist">
        {bill.items.map((item, at) => (
          <SplitLineRow
            key={item.id}
            ref={at === 0 ? first : null}
            item={item}
            moves={moves}
            selected={selected}
            bills={count}
            formatCurrency={formatCurrency}
            onMoves={setMoves}
          />
        ))}
      </ol>
    </Dialog>
  );
}
