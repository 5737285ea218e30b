import { useState } from 'react';
import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../../kit/fields/MoneyInput.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { type LinePart, typedValue } from './typedLine.ts';

export interface LineNumberDialogProps {
  readonly line: CartItem;
  readonly part: LinePart;
  readonly onUpdate: (value: number) => void;
  readonly onClose: () => void;
}

/** Changes the quantity or the price of the selected line from the keyboard. */
export function LineNumberDialog({ line, part, onUpdate, onClose }: LineNumberDialogProps) {
  const { t } = useLanguage();
  const { showToast } = useToast();
  const { currencySymbol, moneyStep } = useMoney();
  const [typed, setTyped] = useState(String(part === 'price' ? line.sellingPrice : line.quantity));
  const update = () => {
    const value = typedValue(part, typed, line);
    if (value === null) showToast('error', t(part === 'price' ? 'counter.invalidPrice' : 'counter.invalidQuantity'));
    else onUpdate(value);
  };
  const byWeight = isSoldByWeight(line);
  const field = { value: typed, onChange: setTyped, size: 'till' } as const;
  return (
    <Dialog
      open
      width="small"
      title={t(part === 'price' ? 'counter.changePrice' : 'counter.changeQuantity')}
      onClose={onClose}
      onSubmit={update}
      footer={
        <>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit">
            {t('counter.update')}
          </Button>
        </>
      }
    >
      <Field label={line.name}>
        {part === 'price' ? (
          <MoneyInput {...field} currency={currencySymbol()} min={0} step={Number(moneyStep())} />
        ) : (
          <NumberInput
            {...field}
            kind={byWeight ? 'weight' : 'count'}
            min={byWeight ? 0.01 : 1}
            step={byWeight ? 0.01 : 1}
            unit={line.unitName}
          />
        )}
      </Field>
    </Dialog>
  );
}
