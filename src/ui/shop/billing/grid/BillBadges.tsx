// The badges and buttons for the whole bill: where it came from, the dining option, the discount and the extra charges.

import { ChevronDown } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Popover } from '../../../kit/over/Popover.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { ShopLists } from '../shopData/shopLists.ts';

export interface BillBadgesProps {
  readonly lists: Pick<ShopLists, 'diningOptions' | 'charges'>;
  readonly onDiscount: () => void;
  /** The optional functions are left out where the cashier lacks the right, or the shop doesn't use them. */
  readonly onDropDiscount?: (() => void) | undefined;
  readonly onCharges: () => void;
  readonly onDropCharges?: (() => void) | undefined;
  readonly onSplit?: (() => void) | undefined;
  /** The badge and the button of an online order. */
  readonly children?: ReactNode;
}

export function BillBadges({ lists, onDiscount, onDropDiscount, onCharges, onDropCharges, onSplit, children }: BillBadgesProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const settings = useSettings();
  const { items, totals, orderCode, orderDiscount, extraCharges } = useCart();
  const isEmpty = items.length === 0;
  const code = isEmpty ? undefined : orderCode?.code;
  const discount =
    orderDiscount &&
    (orderDiscount.type === 'percentage' ? `${orderDiscount.value}%` : money.formatMoneyGrouped(orderDiscount.value));
  return (
    <>
      <div className="marks">
        {code !== undefined && (
          <Tooltip text={t('addons.orderCodeOnBillHelp')}>
            <span className="from">
              <span className="tx">🟢 </span>
              {t('addons.orderCodeBadge', { code })}
            </span>
          </Tooltip>
        )}
        {children}
        {settings.isDiningOptionEnabled() && <DiningOption options={lists.diningOptions} />}
        <Mark onPress={onDiscount} onDrop={orderDiscount && onDropDiscount} isEmpty={isEmpty}>
          {discount ? t('billing.discountBadge', { value: discount }) : t('billing.addDiscount')}
        </Mark>
        {lists.charges.length > 0 && (
          <Mark onPress={onCharges} onDrop={extraCharges.length > 0 && onDropCharges} isEmpty={isEmpty}>
            {extraCharges.length > 0 ? t('billing.chargesCount', { count: extraCharges.length }) : t('billing.addCharges')}
          </Mark>
        )}
        {onSplit && (
          <Button kind="outline" onClick={onSplit}>
            {t('billing.splitBill')}
          </Button>
        )}
      </div>
      {extraCharges.length > 0 && (
        <ul className="charged">
          {totals.calculatedCharges.map((charge, at) => (
            <li key={charge.uuid ?? at}>
              <span className="cut" dir="auto">
                {charge.name}
              </span>
              <Money amount={`+${money.formatMoney(charge.calculatedAmount ?? charge.amount)}`} />
            </li>
          ))}
        </ul>
      )}
    </>
  );
}

interface MarkProps {
  readonly onPress: () => void;
  /** Takes it off the bill. */
  readonly onDrop: (() => void) | false | null | undefined;
  readonly isEmpty: boolean;
  readonly children: ReactNode;
}

function Mark({ onPress, onDrop, isEmpty, children }: MarkProps) {
  const { t } = useLanguage();
  return (
    <span className="with-x">
      <Button kind="outline" disabled={isEmpty} onClick={onPress}>
        {children}
      </Button>
      {onDrop && <CloseButton label={t('billing.remove')} onClick={onDrop} />}
    </span>
  );
}

function DiningOption({ options }: { readonly options: ShopLists['diningOptions'] }) {
  const { t } = useLanguage();
  const { diningOption, setDiningOption } = useCart();
  const [isOpen, setOpen] = useState(false);
  const button = (
    <Button kind="outline" disabled={options.length === 0}>
      {diningOption?.name || t('billing.dineIn')}
      <ChevronDown />
    </Button>
  );
  return (
    <Popover trigger={button} title={t('billing.dineIn')} quiet className="ways-to-dine" open={isOpen} onOpenChange={setOpen}>
      {options.map((option) => (
        <Button
          key={option.id}
          kind="text"
          on={option.id === diningOption?.id}
          onClick={() => {
            setDiningOption(option);
            setOpen(false);
          }}
        >
          {option.name}
        </Button>
      ))}
    </Popover>
  );
}
