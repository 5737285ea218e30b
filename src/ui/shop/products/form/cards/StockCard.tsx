import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SettingsRow } from '../../../../kit/choices/SettingsRow.tsx';
import { ToggleSwitch } from '../../../../kit/choices/ToggleSwitch.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CardProps } from './cardProps.ts';

export function StockCard({ values, fill, isNew }: CardProps & { readonly isNew: boolean }) {
  const { t } = useLanguage();
  return (
    <Sheet title={t('columns.stock')} flush>
      <SettingsRow label={t('catalog.trackStock')}>
        <ToggleSwitch checked={values.trackStock} onChange={(trackStock) => fill({ trackStock })} />
      </SettingsRow>
      {values.trackStock && (
        <>
          <div className="amounts f2">
            <Field
              label={t(isNew ? 'catalog.openingStockQty' : 'catalog.currentStock')}
              help={isNew ? undefined : t('catalog.useAdjustStock')}
            >
              <NumberInput
                kind="stock"
                min={0}
                placeholder="0"
                readOnly={!isNew}
                value={values.stock}
                onChange={(stock) => fill({ stock })}
              />
            </Field>
            <Field label={t('catalog.lowStockReminder')} help={t('catalog.lowStockHelp')}>
              <NumberInput
                kind="stock"
                min={0}
                placeholder="0"
                value={values.lowStock}
                onChange={(lowStock) => fill({ lowStock })}
              />
            </Field>
          </div>
          <SettingsRow label={t('catalog.preventSale')} helpText={t('catalog.preventSaleHelp')}>
            <ToggleSwitch checked={values.preventSale} onChange={(preventSale) => fill({ preventSale })} />
          </SettingsRow>
        </>
      )}
    </Sheet>
  );
}
