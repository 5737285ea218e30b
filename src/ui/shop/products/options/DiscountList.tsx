import { useMemo } from 'react';
import { FIXED_AMOUNT, PERCENTAGE } from '../../../../rules/shop/billing/billTotals.ts';
import type { Discount } from '../../../../rules/shop/products/optionRecords.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { EditedTable } from '../../../frame/lists/EditedTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { DISCOUNT } from './kinds/discountKind.ts';
import { NameField } from './parts/NameField.tsx';
import { Worth, WorthFields } from './parts/WorthFields.tsx';
import { useOptionList } from './useOptionList.tsx';

/** The discounts that a cashier can give by name, on a line or on the whole bill. */
export default function DiscountList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const list = useOptionList(DISCOUNT, 'DISCOUNT');
  const columns = useMemo<readonly Column<Discount>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      { id: 'type', head: t('columns.type'), cell: ({ type }) => t(TYPES[type] ?? 'settings.unknown'), sortable: true },
      { id: 'value', head: t('columns.value'), cell: (row) => <Worth {...row} />, end: true, sortable: true },
    ],
    [t],
  );
  return (
    <AdminLayout
      currentScreen={ScreenId.DISCOUNT_LIST}
      title={t('sidebar.discounts')}
      actions={
        list.may.create && <AddButton view={list.view} text={t('settings.addDiscountBtn')} onAdd={() => list.editor.edit(null)} />
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <EditedTable
        list={list}
        keyOf={recordKeyOf}
        label={t('sidebar.discounts')}
        columns={columns}
        noneFound={t('settings.noDiscountsMatch')}
        noneYet={t('settings.noDiscountsYet')}
        actionsHead={t('columns.actions')}
        formTitle={t(list.form?.edited ? 'settings.editDiscount' : 'settings.addDiscount')}
        deleteTitle={t('settings.deleteDiscount')}
        deleteWords={t('settings.confirmDeleteQ')}
      >
        {(fields) => (
          <>
            <NameField {...fields} label={t('settings.discountName')} placeholder={t('settings.enterDiscountName')} />
            <WorthFields
              {...fields}
              isLast
              valueLabel={t('columns.value')}
              placeholder={t(
                fields.form.type === PERCENTAGE ? 'settings.enterDiscountPercentage' : 'settings.enterDiscountAmount',
              )}
            />
          </>
        )}
      </EditedTable>
    </AdminLayout>
  );
}

const TYPES: Readonly<Record<number, 'settings.discountPercentage' | 'settings.discountFixedAmount'>> = {
  [PERCENTAGE]: 'settings.discountPercentage',
  [FIXED_AMOUNT]: 'settings.discountFixedAmount',
};
