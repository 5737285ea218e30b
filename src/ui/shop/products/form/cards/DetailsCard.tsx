import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { SearchableSelect } from '../../../../kit/choices/SearchableSelect.tsx';
import { Field } from '../../../../kit/fields/Field.tsx';
import { TextArea } from '../../../../kit/fields/TextArea.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { discountsToOffer } from '../choiceLists.ts';
import type { CardProps } from './cardProps.ts';

const DESCRIPTION_MAX = 500;

export function DetailsCard({ values, lists, fill, isWrong, markOf }: CardProps) {
  const { t } = useLanguage();
  const units = lists.units.map(({ id, name, code }) => ({ value: String(id), label: code ? `${name} (${code})` : name }));
  return (
    <Sheet title={t('catalog.additionalDetails')}>
      <div className="f2">
        <Field label={t('catalog.unit')} must error={isWrong('unitId')} doubt={markOf('unitId')}>
          <SearchableSelect
            options={units}
            placeholder={t('catalog.selectUnit')}
            clearLabel={t('catalog.selectUnit')}
            value={values.unitId}
            onChange={(unitId) => fill({ unitId })}
          />
        </Field>
        <Field label={t('catalog.discount')}>
          <SearchableSelect
            options={discountsToOffer(lists, values.discountId).map(({ uuid, name }) => ({ value: uuid, label: name }))}
            placeholder={t('catalog.noDiscount')}
            clearLabel={t('catalog.noDiscount')}
            value={values.discountId}
            onChange={(discountId) => fill({ discountId })}
          />
        </Field>
      </div>
      <Field label={t('columns.description')} error={isWrong('description')} doubt={markOf('description')}>
        <TextArea
          dir="auto"
          rows={3}
          placeholder={t('catalog.enterDescription')}
          maxLength={DESCRIPTION_MAX}
          value={values.description}
          onChange={(description) => fill({ description })}
        />
      </Field>
    </Sheet>
  );
}
