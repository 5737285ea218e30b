import { useRef, useState } from 'react';
import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { giveStrayCode } from '../../../kit/base/strayCode.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Keypad } from '../../../kit/fields/Keypad.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../cart/cartItem.ts';
import { keyedQuantity, padWith, QUICK_QUANTITIES, quickQuantity, typedQuantity } from './quantityPad.ts';
import { usePadKeys } from './usePadKeys.tsx';
import './dialogs.css';

export interface QuantityKeypadProps {
  readonly item: Pick<CartItem, 'name' | 'sellingPrice' | 'soldBy'>;
  /** The quantity that the keypad opens with. */
  readonly quantity: number;
  /** Not called when nothing was typed, or nothing above 0. */
  readonly onQuantity: (quantity: number) => void;
  readonly onClose: () => void;
}

/** Rendered only while it is open. */
export function QuantityKeypad({ item, quantity, onQuantity, onClose }: QuantityKeypadProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const [typed, setTyped] = useState(() => padWith(quantity));
  const pad = useRef<HTMLDivElement>(null);
  const byWeight = isSoldByWeight(item);

  const update = () => {
    const next = typedQuantity(typed, byWeight);
    if (next !== null) onQuantity(next);
    onClose();
  };
  const press = (key: Parameters<typeof keyedQuantity>[1]) => setTyped((before) => keyedQuantity(before, key, byWeight));
  const leaveOut = (code: string) => {
    setTyped(padWith(quantity));
    giveStrayCode(code);
  };
  usePadKeys(true, pad, { onKey: press, onConfirm: update, onScan: leaveOut, onClose });

  return (
    <Dialog
      open
      onClose={onClose}
      width="small"
      className="bill-pad"
      title={t('billing.changeQuantity')}
      initialFocus={pad}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" onClick={update}>
            {t('billing.updateQty')}
          </Button>
        </>
      }
    >
      <p className="muted">
        {item.name} — <Money amount={money.formatMoney(item.sellingPrice)} /> {t('billing.eachUnit')}
      </p>
      <div className="typed" ref={pad} tabIndex={-1}>
        <Keypad
          shown={{ text: typed.text || '0' }}
          {...(byWeight && { corner: '.' })}
          backLabel="⌫"
          empty={typed.text === ''}
          onKey={press}
        >
          <div className="quick">
            {QUICK_QUANTITIES.map((quick) => (
              <Button key={quick} onClick={() => setTyped(quickQuantity(quick))}>
                {quick}
              </Button>
            ))}
          </div>
        </Keypad>
      </div>
    </Dialog>
  );
}
