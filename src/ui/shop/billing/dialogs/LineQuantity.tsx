import { type RefObject, useState } from 'react';
import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import { quantityText } from '../../../../rules/shop/products/productFigures.ts';
import { QuantityInput } from '../../../kit/fields/QuantityInput.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../cart/cartItem.ts';
import { type LineEdit, lessOne, oneMore, withQuantity } from './lineEdit.ts';
import { QuantityKeypad } from './QuantityKeypad.tsx';

export interface LineQuantityProps {
  readonly item: CartItem;
  readonly edit: LineEdit;
  readonly onChange: (edit: LineEdit) => void;
  readonly canRemoveLine: boolean;
  /** Set to the quantity field, which gets the focus when the dialog opens: a cashier changes it most. */
  readonly box: RefObject<HTMLElement | null>;
}

export function LineQuantity({ item, edit, onChange, canRemoveLine, box }: LineQuantityProps) {
  const { t } = useLanguage();
  const [isPadOpen, setPadOpen] = useState(false);
  const byWeight = isSoldByWeight(item);
  const findBox = (row: HTMLElement | null) => {
    box.current = row?.querySelector<HTMLElement>('.stepper > :nth-child(2)') ?? null;
  };
  return (
    <>
      <div className="pair" ref={findBox}>
        <b>
          {t('billing.quantity')} <small>({t(byWeight ? 'billing.weight' : 'billing.each')})</small>
        </b>
        <QuantityInput
          label={t('billing.quantity')}
          quantity={quantityText(edit.quantity, byWeight)}
          lessLabel="−"
          moreLabel="+"
          onLess={() => onChange(lessOne(edit, item, canRemoveLine))}
          onMore={() => onChange(oneMore(edit))}
          onType={() => setPadOpen(true)}
        />
      </div>
      {edit.isDenied && <ErrorAlert>{t('common.noActionPermission')}</ErrorAlert>}
      {isPadOpen && (
        <QuantityKeypad
          item={item}
          quantity={edit.quantity}
          onQuantity={(quantity) => onChange(withQuantity(edit, item, quantity, canRemoveLine))}
          onClose={() => setPadOpen(false)}
        />
      )}
    </>
  );
}
