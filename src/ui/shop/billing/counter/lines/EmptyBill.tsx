import { ScanBarcode, Search } from 'lucide-react';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

/** Shown while the bill has no lines: how to add the first one. */
export function EmptyBill() {
  const { t } = useLanguage();
  return (
    <div className="nothing">
      <p>
        <Search />
        {t('counter.emptyAddBySearch')}
      </p>
      <span>{t('counter.or')}</span>
      <p>
        <ScanBarcode />
        {t('counter.emptyScanBarcode')}
      </p>
    </div>
  );
}
