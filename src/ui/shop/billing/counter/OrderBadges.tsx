import type { OrderCode } from '../../../../rules/shop/online/cartOrder.ts';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { OnlineOrderBadge } from '../../online/OnlineOrderBadge.tsx';

/** Where the bill comes from, when a customer has ordered it by WhatsApp or in the online store. */
export function OrderBadges({ orderCode }: { readonly orderCode: OrderCode | null }) {
  const { t } = useLanguage();
  const code = orderCode?.code;
  return (
    <>
      {code !== undefined && (
        <Tooltip text={t('addons.orderCodeOnBillHelp')}>
          <span className="tag">{t('addons.orderCodeBadge', { code })}</span>
        </Tooltip>
      )}
      <OnlineOrderBadge orderCode={orderCode} />
    </>
  );
}
