import { UserRound } from 'lucide-react';
import type { Ref } from 'react';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { isLoyaltyOn } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { nameInitials } from '../../../base/nameInitials.ts';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { Avatar } from '../../../kit/data/Avatar.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { avatarColourOf } from '../../customers/avatarColour.ts';
import { balanceLook } from '../../customers/balanceLook.ts';

export interface CustomerBarProps {
  readonly customer: Customer | null;
  readonly onChoose: () => void;
  /** The button that opens the choice of a customer: with a customer it is another one than without. */
  readonly chooseButton: Ref<HTMLButtonElement>;
  readonly onRemove: () => void;
}

/** The customer of the bill, his open balance and his loyalty points. */
export function CustomerBar({ customer, onChoose, chooseButton, onRemove }: CustomerBarProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const settings = useSettings();
  if (!customer) {
    return (
      <button type="button" className="who nobody" onClick={onChoose} ref={chooseButton}>
        <span className="tx">👤</span>
        <UserRound />+ {t('billing.addCustomer')}
      </button>
    );
  }
  const { displayName: name, totalBalance: balance } = customer;
  const points = customer.loyaltyPoints ?? 0;
  const hasPoints = points > 0 && isLoyaltyOn(settings.businessSettingsOrEmpty());
  return (
    <section className="who" aria-label={t('columns.customer')}>
      <Avatar letters={nameInitials(name)} colour={avatarColourOf(name)} />
      <div className="grow">
        <div className="name">
          <b className="cut" dir="auto">
            {name}
          </b>
          <span className="num">{customer.mobileNumber}</span>
        </div>
        {(balance !== 0 || hasPoints) && (
          <div className="owes">
            {balance !== 0 && (
              <span className={balanceLook(balance)}>
                <Money amount={money.formatMoney(Math.abs(balance))} />{' '}
                <span>{t(balance > 0 ? 'billing.toPay' : 'billing.toReceive')}</span>
              </span>
            )}
            {hasPoints && (
              <Tooltip text={t('billing.loyaltyBalanceHint', { cur: LEFT_TO_RIGHT + money.currencyPrefix() })}>
                <span>
                  ★ <Money amount={money.formatMoney(points)} /> {balance === 0 && <span>{t('billing.loyalty')}</span>}
                </span>
              </Tooltip>
            )}
          </div>
        )}
      </div>
      <Button kind="text" className="change" onClick={onChoose} ref={chooseButton}>
        {t('billing.change')}
      </Button>
      <CloseButton onClick={onRemove} />
    </section>
  );
}
