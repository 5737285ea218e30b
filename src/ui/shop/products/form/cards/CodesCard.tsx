import { hasWrongCheckDigit } from '../../../../../rules/shop/products/gtin.ts';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { useNoScan } from '../../../../kit/fields/useNoScan.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CodeRules } from '../productProblems.ts';
import type { CardProps } from './cardProps.ts';

const BARCODE_MAX = 20;
const SKU_MAX = 12;

export function CodesCard({ values, fill, isWrong, markOf, rules }: CardProps & { readonly rules: CodeRules }) {
  const { t } = useLanguage();
  const putBarcode = (barcode: string) => fill({ barcode });
  const hearBarcode = useNoScan(values.barcode, putBarcode, { isCount: true, onScan: putBarcode }); // in the place of the old one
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
            onChange={putBarcode}
            onKeyDown={hearBarcode}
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
