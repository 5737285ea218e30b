import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SendDialog } from './SendDialog.tsx';

export interface EmailReceiptModalProps {
  readonly show: boolean;
  readonly onClose: () => void;
  readonly emailAddress: string;
  readonly setEmailAddress: (address: string) => void;
  readonly isSending: boolean;
  readonly emailSent: boolean;
  /** Empty when there is no error; typing clears it. */
  readonly emailError: string;
  readonly onSend: () => void;
  readonly customer: Customer | null;
}

export function EmailReceiptModal(props: EmailReceiptModalProps) {
  const { show, onClose, emailAddress, setEmailAddress, isSending, emailSent, emailError, onSend, customer } = props;
  const { t } = useLanguage();
  const own = customer?.email ?? null;
  return (
    <SendDialog
      {...{ show, onClose, isSending, onSend }}
      title={t('payment.emailReceipt')}
      error={emailError}
      sentTo={emailSent ? [t('payment.sentTo', { email: emailAddress })] : null}
    >
      <Field label={t('payment.emailAddress')} must>
        <TextInput type="email" placeholder={t('payment.emailPlaceholder')} value={emailAddress} onChange={setEmailAddress} />
      </Field>
      {own !== null && own !== emailAddress && (
        <Button kind="link" onClick={() => setEmailAddress(own)}>
          {t('payment.useCustomerEmail')} <bdi>{own}</bdi>
        </Button>
      )}
    </SendDialog>
  );
}
