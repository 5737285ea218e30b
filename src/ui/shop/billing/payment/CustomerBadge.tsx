import { Star, TriangleAlert, UserRound } from 'lucide-react';
import type { Ref } from 'react';
import { type Customer, customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { paymentText } from '../../../locales/features/payment.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { balanceLook } from '../../customers/balanceLook.ts';

export interface CustomerBadgeProps {
  readonly customer: Customer | null;
  /** The customer came with an online order, and no cashier has confirmed him yet. */
  readonly isUnchecked: boolean;
  /** Null as long as they are not known. */
  readonly points: number | null;
  readonly offersPoints: boolean;
  readonly onOpen: () => void;
  /** The button that opens the choice of a customer: with a customer it is another one than without. */
  readonly openButton: Ref<HTMLButtonElement>;
  readonly onRedeem: () => void;
}

/** The customer of the bill, his balance and his loyalty points. */
export function CustomerBadge({ customer, isUnchecked, points, offersPoints, onOpen, openButton, onRedeem }: CustomerBadgeProps) {
  const { t } = useLanguage();
  const money = useMoney();
  if (!customer) {
    return (
      <Button kind="outline" size="form" className="guest" onClick={onOpen} ref={openButton}>
        <UserRound />
        {t('payment.selectCustomer')}
      </Button>
    );
  }
  const balance = customer.totalBalance;
  const look = balanceLook(balance);
  const phone = customerPhoneOf(customer);
  const inPoints = money.formatMoneyGrouped(points ?? 0);
  return (
    <>
      <Tooltip text={t('payment.changeCustomer')}>
        <Button kind="outline" size="form" className="guest" onClick={onOpen} ref={openButton}>
          <UserRound />
          <b className="cut" dir="auto">
            {customer.displayName}
          </b>
          {isUnchecked && (
            <span className="unchecked">
              <TriangleAlert />
              {paymentText(t, 'onlineCustomerSuggested')}
            </span>
          )}
          {phone !== '' && <span className="num cut">{phone}</span>}
          {balance !== 0 && (
            <>
              <span className={look}>
                <Money amount={money.formatMoney(Math.abs(balance))} />
              </span>
              <span className={`${look} word cut`}>{t(balance > 0 ? 'payment.toPay' : 'payment.toReceive')}</span>
            </>
          )}
          {!offersPoints && (points ?? 0) > 0 && (
            <span className="loy">
              ★ <MoneyText text={t('payment.loyaltyBalance', { amount: inPoints })} amount={inPoints} />
            </span>
          )}
        </Button>
      </Tooltip>
      {offersPoints && (
        <Tooltip text={t('payment.useLoyaltyHint', { cur: LEFT_TO_RIGHT + money.currencyPrefix() })}>
          <Button kind="outline" size="form" className="redeem" onClick={onRedeem}>
            <Star />
            <span>
              <MoneyText text={t('payment.useLoyalty', { amount: inPoints })} amount={inPoints} />
            </span>
          </Button>
        </Tooltip>
      )}
    </>
  );
}
