import { hasWrongCheckDigit } from '../../../../../rules/shop/products/gtin.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { CodeInput } from '../../../../kit/fields/CodeInput.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { BARCODE_MAX, type CodeRules, SKU_MAX } from '../productProblems.ts';
import type { CardProps } from './cardProps.ts';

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
          <CodeInput
            placeholder={t('catalog.enterBarcode')}
            maxLength={BARCODE_MAX}
            value={values.barcode}
            onChange={(barcode) => fill({ barcode })}
          />
        </Field>
        <Field label={t('catalog.skuCode')} must={rules.skuRequired} error={isWrong('skuCode')}>
          <CodeInput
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
