import { useId, useRef } from 'react';
import { type Customer, customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { digitsOf } from '../../../../rules/values.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SendDialog } from './SendDialog.tsx';

export interface WhatsAppReceiptSendProps {
  readonly show: boolean;
  readonly onClose: () => void;
  /** Digits, without a "+". */
  readonly countryCode: string;
  readonly setCountryCode: (code: string) => void;
  readonly mobileNumber: string;
  readonly setMobileNumber: (number: string) => void;
  readonly isSending: boolean;
  readonly sent: boolean;
  /** Messages that the shop has left; null when the server did not say. */
  readonly remainingBalance: number | null;
  /** Empty when there is no error; typing clears it. */
  readonly error: string;
  readonly onSend: () => void;
  readonly customer: Customer | null;
}

const CODE_LENGTH = 4; // with its "+"
const NUMBER_LENGTH = 15;

export function WhatsAppReceiptSend(props: WhatsAppReceiptSendProps) {
  const { show, onClose, countryCode, setCountryCode, mobileNumber, setMobileNumber } = props;
  const { isSending, sent, remainingBalance, error, onSend, customer } = props;
  const { t } = useLanguage();
  const codeId = useId();
  const number = useRef<HTMLInputElement>(null);
  const own = digitsOf(customer?.mobileNumber);
  const ownCode = customer?.mobileNumberCountryCode ?? '';
  const takeOwn = () => {
    setMobileNumber(own);
    if (ownCode !== '') setCountryCode(ownCode);
  };
  const left = remainingBalance === null ? [] : [t('payment.whatsappRemaining', { count: remainingBalance })];
  return (
    <SendDialog
      {...{ show, onClose, isSending, error, onSend }}
      initialFocus={number}
      title={t('payment.whatsappReceipt')}
      sentTo={sent ? [t('payment.whatsappSentTo', { phone: `${countryCode} ${mobileNumber}` }), ...left] : null}
    >
      <Field label={t('payment.whatsappNumber')} help={t('payment.whatsappHint')}>
        <div className="numberRow">
          <TextInput
            type="tel"
            id={codeId}
            aria-label={t('auth.country')}
            maxLength={CODE_LENGTH}
            placeholder="+91"
            value={countryCode && `+${countryCode}`}
            onChange={(typed) => setCountryCode(digitsOf(typed))}
          />
          <TextInput
            ref={number}
            type="tel"
            maxLength={NUMBER_LENGTH}
            value={mobileNumber}
            onChange={(typed) => setMobileNumber(digitsOf(typed))}
          />
        </div>
      </Field>
      {own !== '' && own !== mobileNumber && (
        <Button kind="link" onClick={takeOwn}>
          {t('payment.useCustomerMobile')}{' '}
          <span className="num">{customerPhoneOf({ mobileNumberCountryCode: ownCode, mobileNumber: own })}</span>
        </Button>
      )}
    </SendDialog>
  );
}
