import { useMemo } from 'react';
import type { Discount } from '../../../../rules/shop/products/optionRecords.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../../frame/lists/DeleteQuestion.tsx';
import { FormDialog } from '../../../frame/lists/FormDialog.tsx';
import { ListTable } from '../../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { RowButtons } from '../../../frame/lists/RowButtons.tsx';
import { useListNews } from '../../../frame/lists/useListNews.tsx';
import { useRights } from '../../../frame/lists/useRights.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { DISCOUNT } from './kinds/discountKind.ts';
import { OPTION_NAME_MAX, optionKeyOf } from './kinds/optionKind.ts';
import { FIXED_AMOUNT, PERCENTAGE } from './kinds/worth.ts';
import { createOptionEditor, createOptionListDesk } from './optionDesks.ts';
import { Worth, WorthFields } from './parts/WorthFields.tsx';

/** What a cashier may take off a line or a bill by its name. */
export default function DiscountList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const may = useRights('DISCOUNT');
  const [desk, view] = useDesk(() => createOptionListDesk(DISCOUNT, shop));
  useListNews(desk);
  const [editor, { form, saving }] = useDesk(() => createOptionEditor(DISCOUNT, desk, shop));
  const onEdit = may.edit ? editor.edit : null;
  const onDelete = may.remove ? desk.ask : null;
  const columns = useMemo<readonly Column<Discount>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      { id: 'type', head: t('columns.type'), cell: ({ type }) => t(TYPES[type] ?? 'settings.unknown'), sortable: true },
      { id: 'value', head: t('columns.value'), cell: (row) => <Worth {...row} />, end: true, sortable: true },
      ...(onEdit || onDelete
        ? [
            {
              id: 'actions',
              head: t('columns.actions'),
              cell: (row: Discount) => <RowButtons row={row} onEdit={onEdit} onDelete={onDelete} />,
            },
          ]
        : []),
    ],
    [t, onEdit, onDelete],
  );
  return (
    <AdminLayout
      currentScreen={ScreenId.DISCOUNT_LIST}
      title={t('sidebar.discounts')}
      actions={may.create && <AddButton view={view} text={t('settings.addDiscountBtn')} onAdd={() => editor.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListTable
        desk={desk}
        view={view}
        keyOf={optionKeyOf}
        label={t('sidebar.discounts')}
        columns={columns}
        noneFound={t('settings.noDiscountsMatch')}
        noneYet={t('settings.noDiscountsYet')}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          title={t(form.edited ? 'settings.editDiscount' : 'settings.addDiscount')}
        >
          {(fields) => (
            <>
              <Field label={t('settings.discountName')} must error={fields.isWrong('name')}>
                <TextInput
                  dir="auto"
                  maxLength={OPTION_NAME_MAX}
                  placeholder={t('settings.enterDiscountName')}
                  readOnly={fields.busy}
                  value={fields.form.name}
                  onChange={(name) => fields.fill({ name })}
                />
              </Field>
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
        </FormDialog>
      )}
      <DeleteQuestion desk={desk} view={view} title={t('settings.deleteDiscount')}>
        {({ name }) => (
          <>
            {t('settings.confirmDeleteQ')} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </AdminLayout>
  );
}

const TYPES: Readonly<Record<number, 'settings.discountPercentage' | 'settings.discountFixedAmount'>> = {
  [PERCENTAGE]: 'settings.discountPercentage',
  [FIXED_AMOUNT]: 'settings.discountFixedAmount',
};
