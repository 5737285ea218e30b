import { useMemo } from 'react';
import { TAX_INCLUDED, TAX_ON_TOP } from '../../../rules/shop/billing/linePricing.ts';
import type { Tax } from '../../../rules/shop/products/optionRecords.ts';
import { recordKeyOf } from '../../../rules/shop/recordKey.ts';
import { useNews } from '../../base/outcome/useNews.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { AddButton } from '../../frame/lists/AddButton.tsx';
import { EditedTable } from '../../frame/lists/EditedTable.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import type { Column } from '../../kit/data/DataTable.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { NumberInput } from '../../kit/fields/NumberInput.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { NameField } from '../../shop/products/options/parts/NameField.tsx';
import { useOptionList } from '../../shop/products/options/useOptionList.tsx';
import { TAX } from './taxKind.ts';

const TYPES: Readonly<Record<number, 'settings.taxIncluded' | 'settings.taxExcluded'>> = {
  [TAX_INCLUDED]: 'settings.taxIncluded',
  [TAX_ON_TOP]: 'settings.taxExcluded',
};

/** The taxes of the shop, included in its prices or added to them. */
export default function TaxList(props: OfficeProps) {
  const { t } = useLanguage();
  const { loadTaxWord } = useShop();
  const list = useOptionList(TAX, 'TAX');
  useNews(
    list.desk,
    ({ done }) => done,
    () => void loadTaxWord(true), // reports say GST or VAT, depending on the names in this list
  );
  const columns = useMemo<readonly Column<Tax>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      {
        id: 'type',
        head: t('columns.type'),
        cell: ({ type }) => (
          <Badge kind={type === TAX_INCLUDED ? 'success' : 'warning'}>{t(TYPES[type] ?? 'settings.unknown')}</Badge>
        ),
        sortable: true,
      },
      {
        id: 'percentage',
        head: t('columns.percentage'),
        cell: ({ percentage }) => <span className="num">{`${percentage ?? 0}%`}</span>,
        end: true,
        sortable: true,
      },
    ],
    [t],
  );
  return (
    <SettingsLayout
      {...props}
      activeScreen={ScreenId.TAX_LIST}
      title={t('sidebar.taxes')}
      actions={
        list.may.create && <AddButton view={list.view} text={t('settings.addTaxBtn')} onAdd={() => list.editor.edit(null)} />
      }
    >
      <EditedTable
        list={list}
        keyOf={recordKeyOf}
        label={t('sidebar.taxes')}
        columns={columns}
        noneFound={t('settings.noTaxesMatch')}
        noneYet={t('settings.noTaxesYet')}
        actionsHead={t('columns.actions')}
        formTitle={t(list.form?.edited ? 'settings.editTax' : 'settings.addTax')}
        deleteTitle={t('settings.deleteTax')}
        deleteWords={t('settings.confirmDeleteQ')}
      >
        {(fields) => (
          <>
            <NameField {...fields} label={t('settings.taxName')} placeholder={t('settings.enterTaxName')} />
            <Field label={t('columns.type')} must error={fields.isWrong('type')}>
              <SegmentedChoice
                wide
                label={t('columns.type')}
                disabled={fields.busy}
                options={[
                  { value: String(TAX_INCLUDED), text: t('settings.taxIncluded') },
                  { value: String(TAX_ON_TOP), text: t('settings.taxExcluded') },
                ]}
                value={String(fields.form.type)}
                onChange={(chosen) => fields.fill({ type: Number(chosen) })}
              />
            </Field>
            <Field label={t('columns.percentage')} must error={fields.isWrong('percentage')}>
              <NumberInput
                kind="measure"
                unit="%"
                min={0}
                step={0.01}
                placeholder={t('settings.enterPercentage')}
                readOnly={fields.busy}
                value={fields.form.percentage}
                onChange={(typed) => fields.fill({ percentage: typed })}
              />
            </Field>
          </>
        )}
      </EditedTable>
    </SettingsLayout>
  );
}
