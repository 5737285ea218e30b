import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextArea } from '../../kit/fields/TextArea.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface RefundReasonProps {
  readonly reason: string;
  readonly onWrite: (reason: string) => void;
}

export function RefundReason({ reason, onWrite }: RefundReasonProps) {
  const { t } = useLanguage();
  return (
    <Sheet>
      <Field label={t('orders.refundReason')} must>
        <TextArea
          rows={2}
          dir={reason === '' ? undefined : 'auto'} // with "auto", an empty field would start an Arabic placeholder on the left
          placeholder={t('orders.refundReasonPlaceholder')}
          value={reason}
          onChange={onWrite}
        />
      </Field>
    </Sheet>
  );
}
