import { hasWrongCheckDigit } from '../../../../../rules/shop/products/gtin.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CodeRules } from '../productProblems.ts';
import type { CardProps } from './cardProps.ts';

const BARCODE_MAX = 20;
const SKU_MAX = 12;

export function CodesCard({ values, fill, isWrong, markOf, rules }: CardProps & { readonly rules: CodeRules }) {
  const { t } = useLanguage();
  return (
    <Sheet title={t('catalog.identifiers')}>
      <div className="f2">
        <Field
          label={t('catalog.barcode')}
          must={rules.barcodeRequired}
          error={isWrong('barCode')}
          doubt={
            hasWrongCheckDigit(values.barcode) ? (
              <span role="alert">{t('catalog.barcodeCheckDigitWarning')}</span>
            ) : (
              markOf('barcode')
            )
          }
        >
          <TextInput
            dir="ltr"
            placeholder={t('catalog.enterBarcode')}
            maxLength={BARCODE_MAX}
            value={values.barcode}
            onChange={(barcode) => fill({ barcode })}
          />
        </Field>
        <Field label={t('catalog.skuCode')} must={rules.skuRequired} error={isWrong('skuCode')}>
          <TextInput
            dir="ltr"
            placeholder={t('catalog.enterSkuCode')}
            maxLength={SKU_MAX}
            value={values.sku}
            onChange={(sku) => fill({ sku })}
          />
        </Field>
      </div>
    </Sheet>
  );
}
