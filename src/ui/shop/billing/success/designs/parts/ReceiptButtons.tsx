import { Mail, MessageCircle, Printer } from 'lucide-react';
import { Button } from '../../../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../../designProps.ts';

export interface ReceiptButtonsProps extends Pick<DesignProps, 'isPrinting' | 'onPrint' | 'onEmail' | 'onWhatsApp'> {
  readonly print?: string;
  readonly email?: string;
}

/** The receipt on paper, by e-mail and by WhatsApp. */
export function ReceiptButtons({ isPrinting, onPrint, onEmail, onWhatsApp, print, email }: ReceiptButtonsProps) {
  const { t } = useLanguage();
  return (
    <div className="receiptButtons">
      <Button busy={isPrinting} busyText={t('payment.printing')} onClick={onPrint}>
        <Printer />
        {print ?? t('payment.print')}
      </Button>
      <Button onClick={onEmail}>
        <Mail />
        {email ?? t('payment.email')}
      </Button>
      {onWhatsApp && (
        <Button onClick={onWhatsApp}>
          <MessageCircle />
          {t('payment.whatsapp')}
        </Button>
      )}
    </div>
  );
}
