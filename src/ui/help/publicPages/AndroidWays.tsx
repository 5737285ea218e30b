import { Play } from 'lucide-react';
import { useShop } from '../../base/ShopProvider.tsx';
import { QrCode } from '../../kit/codes/QrCode.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

const CODE_LOOK = { fg: '#0f1d26', bg: '#ffffff', dots: 'square', corners: 'square', logo: false } as const;

/** A link to the phone's app store; empty when the seller has no address there. */
export function StoreBadge() {
  const { t } = useLanguage();
  const { phoneAppUrl } = useShop().build;
  return (
    phoneAppUrl && (
      <a className="flat framed form" href={phoneAppUrl} target="_blank" rel="noopener noreferrer">
        <Play />
        {t('downloadApps.getOnPlay')}
      </a>
    )
  );
}

export function StoreCode({ size = 132 }: { readonly size?: number }) {
  const { t } = useLanguage();
  const { phoneAppUrl } = useShop().build;
  return (
    phoneAppUrl && (
      <figure className="store-code">
        <QrCode text={phoneAppUrl} look={CODE_LOOK} label={t('downloadApps.scanQr')} size={size} />
        <figcaption>{t('downloadApps.scanQr')}</figcaption>
      </figure>
    )
  );
}
