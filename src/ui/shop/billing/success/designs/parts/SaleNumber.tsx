import { useLanguage } from '../../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../../designProps.ts';

/** The bill's number, and under it its invoice number or what that waits for. */
export function SaleNumber({
  sale,
  invoice,
  orderDate,
}: Pick<DesignProps, 'sale' | 'invoice'> & { readonly orderDate?: string }) {
  const { t } = useLanguage();
  return (
    <>
      <p>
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
      {invoice && <p className={invoice.isPending ? 'waits' : undefined}>{invoice.text}</p>}
    </>
  );
}
