import { useRef, useState } from 'react';
import { roundMoney } from '../../../../rules/rounding.ts';
import { weightUnitOf } from '../../../../rules/shop/products/saleUnit.ts';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { giveStrayCode } from '../../../kit/base/strayCode.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../../kit/buttons/SegmentedChoice.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { Keypad } from '../../../kit/fields/Keypad.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ProductToSell } from '../cart/cartItem.ts';
import { usePadKeys } from './usePadKeys.tsx';
import {
  addToWeightText,
  convertWeightText,
  editWeightText,
  NO_WEIGHT,
  WEIGHT_QUICK_ADDS,
  type WeightUnit,
  weightTextToQuantity,
} from './weightEntry.ts';
import './dialogs.css';

export interface WeightEntryDialogProps {
  /** Null while nothing is to be weighed. */
  readonly product: ProductToSell | null;
  /** `quantity` is in the large unit: kilograms, litres. The dialog stays open until `product` is null. */
  readonly onConfirm: (quantity: number) => void;
  readonly onClose: () => void;
}

export function WeightEntryDialog(props: WeightEntryDialogProps) {
  const { product } = props;
  return product && <WeightEntry key={product.uuid} {...props} product={product} />;
}

function WeightEntry({ product, onConfirm, onClose }: WeightEntryDialogProps & { readonly product: ProductToSell }) {
  const { t, dir } = useLanguage();
  const money = useMoney();
  const [entry, setEntry] = useState(NO_WEIGHT);
  const pad = useRef<HTMLDivElement>(null);

  const { title, sellingPrice } = product;
  const { isKg, big, small } = weightUnitOf(product.unitName);
  const bigName = isKg ? t('billing.weightKg') : big;
  const smallName = isKg ? t('billing.weightG') : small;
  const price = money.formatMoney(sellingPrice);
  const quantity = weightTextToQuantity(entry);
  const amount = money.formatMoney(roundMoney(quantity * sellingPrice, money.getMoneyDecimals()));

  const inOrder = dir === 'rtl' ? LEFT_TO_RIGHT : '';
  const confirm = () => quantity > 0 && onConfirm(quantity);
  const take = (isCode: boolean, typed: string) => {
    if (!isCode) return confirm();
    setEntry({ ...NO_WEIGHT, unit: entry.unit });
    giveStrayCode(typed);
  };
  usePadKeys(true, pad, {
    onKey: (key) => setEntry((before) => editWeightText(before, key)),
    onConfirm: () => (entry.isCode ? setEntry({ ...NO_WEIGHT, unit: entry.unit }) : confirm()),
    onScan: (typed) => take(entry.isCode || entry.unit === 'kg' || /\D/.test(typed), typed), // the codes "FV-04" and "4711" are no weights
    onClose,
  });

  const quickText = (add: number) => {
    const grams = String(Math.round(add * 1000));
    if (isKg) return add < 1 ? t('billing.weightPlusG', { g: grams }) : t('billing.weightPlusKg', { kg: add });
    return add < 1 && smallName ? `+${grams} ${smallName}` : `+${add} ${bigName}`;
  };
  return (
    <Dialog
      open
      onClose={onClose}
      width="small"
      className="bill-pad"
      title={title}
      initialFocus={pad}
      footer={
        <Button kind="next" size="big" disabled={quantity === 0} onClick={confirm}>
          <span>
            <MoneyText
              text={
                isKg ? t('billing.weightAdd', { kg: `${inOrder}${quantity}`, amount }) : `+ ${quantity} ${bigName} · ${amount}`
              }
              amount={amount}
            />
          </span>
        </Button>
      }
    >
      <div className="pair">
        <span className="muted">
          <MoneyText text={isKg ? t('billing.weightPerKg', { price }) : `${price} / ${bigName}`} amount={price} />
        </span>
        <SegmentedChoice<WeightUnit>
          label={t('billing.weight')}
          tall
          value={entry.unit}
          onChange={(unit) => setEntry(convertWeightText(entry, unit))}
          options={[{ value: 'kg', text: bigName }, ...(smallName ? [{ value: 'g', text: smallName } as const] : [])]}
        />
      </div>
      <div className="typed" ref={pad} tabIndex={-1}>
        <Keypad
          shown={{ text: entry.text || '0', unit: (entry.unit === 'kg' ? bigName : smallName) ?? '' }}
          corner={entry.unit === 'kg' ? '.' : 'clear'}
          clearLabel="C"
          backLabel="⌫"
          empty={entry.text === ''}
          onKey={(key) => setEntry(editWeightText(entry, key))}
        >
          <div className="quick">
            {WEIGHT_QUICK_ADDS.map((add) => (
              <Button key={add} onClick={() => setEntry(addToWeightText(entry, add))}>
                {quickText(add)}
              </Button>
            ))}
          </div>
        </Keypad>
      </div>
    </Dialog>
  );
}
