import type { ReactNode } from 'react';
import { useSettings } from '../../../base/ShopProvider.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { ShopLists } from '../shopData/shopLists.ts';

export interface ToolButtonsProps {
  readonly diningOptions: ShopLists['diningOptions'];
  readonly onNewItem: () => void;
  readonly onPrice: () => void;
  readonly onQuantity: () => void;
  readonly onRemove: () => void;
  readonly onDiscount: () => void;
  readonly onCharges: () => void;
  /** The badges and the button of an online order. */
  readonly children: ReactNode;
}

/** Buttons for what the letters and function keys do; each shows its key. */
export function ToolButtons(props: ToolButtonsProps) {
  const { diningOptions, onNewItem, onPrice, onQuantity, onRemove, onDiscount, onCharges, children } = props;
  const { t } = useLanguage();
  const dines = useSettings().isDiningOptionEnabled() && diningOptions.length > 0;
  return (
    <div className={classNames('tools', dines && 'dines')}>
      <Button shortcut="CTRL+I" onClick={onNewItem}>
        {t('counter.newItem')}
      </Button>
      <Button shortcut="P" onClick={onPrice}>
        {t('counter.changePrice')}
      </Button>
      <Button shortcut="Q" onClick={onQuantity}>
        {t('counter.changeQty')}
      </Button>
      <Button shortcut="DEL" onClick={onRemove}>
        {t('counter.deleteItem')}
      </Button>
      <span className="grow" />
      {dines && <DiningOptionButtons options={diningOptions} />}
      <Button shortcut="F2" onClick={onDiscount}>
        {t('counter.addDiscount')}
      </Button>
      <Button shortcut="F3" onClick={onCharges}>
        {t('counter.addAdditionalCharge')}
      </Button>
      {children}
    </div>
  );
}

const FIRST_OPTION = 1;

function DiningOptionButtons({ options }: { readonly options: ShopLists['diningOptions'] }) {
  const { diningOption, setDiningOption } = useCart();
  const chosen = diningOption?.id ?? FIRST_OPTION;
  return (
    <span className="dine">
      {options.map((option) => (
        <Button key={option.id} on={option.id === chosen} onClick={() => setDiningOption(option)}>
          {option.name}
        </Button>
      ))}
    </span>
  );
}
