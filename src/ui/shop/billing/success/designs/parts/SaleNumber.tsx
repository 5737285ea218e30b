import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../../designProps.ts';

export interface SaleNumberProps extends Pick<DesignProps, 'sale' | 'invoice'> {
  /** Text before the number. */
  readonly lead?: string;
  readonly orderDate?: string;
}

/** The bill's number, and under it its invoice number or what that waits for. */
export function SaleNumber({ sale, invoice, lead, orderDate }: SaleNumberProps) {
  const { t } = useLanguage();
  return (
    <>
      <p>
        {lead && `${lead} · `}
        <b>
          {t('payment.orderNoHash')}
          <bdi>{sale.number}</bdi>
        </b>
        {orderDate && (
          <>
            {' · '}
            <span className="num">{orderDate}</span>
          </>
        )}
      </p>
      {/* Its place stays when the bill is uploaded: the buttons below must not move under a finger. */}
      <p className={invoice?.isPending ? 'waits' : undefined}>{invoice?.text ?? '\u00a0'}</p>
    </>
  );
}
