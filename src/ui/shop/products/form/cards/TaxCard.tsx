import { TAX_INCLUDED } from '../../../../../rules/shop/billing/linePricing.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../../kit/choices/ToggleSwitch.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { taxLabelWithRate } from '../../../../locales/taxWording.ts';
import type { CardProps } from './cardProps.ts';
import { withOrWithout } from './withOrWithout.ts';

export function TaxCard({ values, lists, fill }: CardProps) {
  const { t } = useLanguage();
  const { isTaxed, taxIds } = values;
  return (
    <Sheet
      title={t('catalog.tax')}
      note={t('catalog.taxHelp')}
      end={<ToggleSwitch label={t('catalog.tax')} checked={isTaxed} onChange={(next) => fill({ isTaxed: next })} />}
      flush
    >
      {isTaxed && lists.taxes.length === 0 && <p className="none">{t('catalog.noTaxesConfigured')}</p>}
      {isTaxed &&
        lists.taxes.map(({ uuid: id, name, type, percentage }) => {
          const label = taxLabelWithRate({ name: name || null, percentage: percentage ?? 0 });
          return (
            <SettingsRow
              key={id}
              label={
                <>
                  <bdi>{label}</bdi>{' '}
                  <span className="tag">{t(type === TAX_INCLUDED ? 'catalog.included' : 'catalog.excluded')}</span>
                </>
              }
            >
              <ToggleSwitch checked={taxIds.includes(id)} onChange={(on) => fill({ taxIds: withOrWithout(taxIds, id, on) })} />
            </SettingsRow>
          );
        })}
    </Sheet>
  );
}
