import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import { paymentTypeDisplayName } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { TenderButton } from '../../../kit/sell/TenderButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { methodPicture } from './methodPicture.tsx';
import type { PaymentMethodOption } from './paymentMethods.ts';

const FEW = 6; // as many as have a large button each

export interface PaymentMethodListProps {
  readonly options: readonly PaymentMethodOption[];
  readonly selected: number | null;
  readonly onSelect: (id: number) => void;
  readonly big?: boolean;
  /** The first button gets the focus, for cashiers who work by keyboard. */
  readonly autoFocus?: boolean;
}

export function PaymentMethodList({ options, selected, onSelect, big = false, autoFocus = false }: PaymentMethodListProps) {
  const { t } = useLanguage();
  if (options.length === 0) return <p className={big ? 'ways none' : 'tenders none'}>{t('payment.methodsUnavailable')}</p>;
  return (
    <div className={classNames(big ? 'ways' : 'tenders', options.length > FEW && 'many')}>
      {options.map(({ id, label, shortcut }, at) => {
        const isCredit = id === PAYMENT_TYPE_ID_CREDIT;
        const button = {
          on: selected === id,
          shortcut: shortcut || undefined,
          onClick: () => onSelect(id),
        };
        const name = paymentTypeDisplayName(t, id, label);
        return big ? (
          <TenderButton
            key={id}
            {...button}
            autoFocus={autoFocus && at === 0}
            icon={methodPicture(id, label)}
            name={name}
            needs={isCredit ? t('payment.customerReq') : undefined}
          />
        ) : (
          <Button key={id} {...button} kind="outline">
            {name}
          </Button>
        );
      })}
    </div>
  );
}
