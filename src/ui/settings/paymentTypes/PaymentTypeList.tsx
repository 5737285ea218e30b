import { useMemo } from 'react';
import type { PaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { useDates, useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { AddButton } from '../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../frame/lists/DeleteQuestion.tsx';
import { createEditor } from '../../frame/lists/desk/editor.ts';
import { createListDesk } from '../../frame/lists/desk/listDesk.ts';
import { FormDialog } from '../../frame/lists/FormDialog.tsx';
import { ListTable } from '../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { RowButtons } from '../../frame/lists/RowButtons.tsx';
import { useListNews } from '../../frame/lists/useListNews.tsx';
import { useRights } from '../../frame/lists/useRights.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import type { Column } from '../../kit/data/DataTable.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { PAYMENT_TYPE_NAME_MAX, paymentTypeForm, paymentTypeList } from './paymentTypeSource.ts';

const DASH = '—';

const keyOf = ({ id }: PaymentType) => String(id);

/** What a cashier can take a payment in. */
export default function PaymentTypeList(props: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { formatDateTime } = useDates();
  const may = useRights('PAYMENTTYPE');
  const [desk, view] = useDesk(() => createListDesk(paymentTypeList(shop), shop.log));
  useListNews(desk);
  const [editor, { form, saving }] = useDesk(() => createEditor(paymentTypeForm(shop), desk, shop.log));
  const onEdit = may.edit ? editor.edit : null;
  const onDelete = may.remove ? desk.ask : null;
  const columns = useMemo<readonly Column<PaymentType>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true },
      {
        id: 'isActive',
        head: t('columns.status'),
        cell: ({ isActive }) => (
          <Badge kind={isActive ? 'success' : 'danger'}>{t(isActive ? 'settings.active' : 'settings.inactive')}</Badge>
        ),
        sortable: true,
      },
      {
        id: 'changedDate',
        head: t('columns.modifiedDate'),
        cell: ({ changedDate }) => formatDateTime(changedDate) || DASH,
        sortable: true,
      },
      ...(onEdit || onDelete
        ? [
            {
              id: 'actions',
              head: t('columns.action'),
              cell: (type: PaymentType) => !type.isBuiltIn && <RowButtons row={type} onEdit={onEdit} onDelete={onDelete} />,
            },
          ]
        : []),
    ],
    [t, formatDateTime, onEdit, onDelete],
  );
  return (
    <SettingsLayout
      {...props}
      activeScreen={ScreenId.PAYMENT_TYPE_LIST}
      title={t('sidebar.paymentTypes')}
      actions={may.create && <AddButton view={view} text={t('settings.addPaymentTypeBtn')} onAdd={() => editor.edit(null)} />}
    >
      <ListTable
        desk={desk}
        view={view}
        keyOf={keyOf}
        label={t('sidebar.paymentTypes')}
        columns={columns}
        noneFound={t('settings.noMatch')}
        noneYet={t('settings.noPaymentTypesYet')}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          title={t(form.edited ? 'settings.editPaymentType' : 'settings.addPaymentType')}
        >
          {({ form: { name, status }, fill, isWrong, busy }) => (
            <>
              <Field label={t('settings.paymentTypeName')} must error={isWrong('name')}>
                <TextInput
                  dir="auto"
                  maxLength={PAYMENT_TYPE_NAME_MAX}
                  placeholder={t('settings.enterPaymentTypeName')}
                  readOnly={busy}
                  value={name}
                  onChange={(typed) => fill({ name: typed })}
                />
              </Field>
              <Field label={t('columns.status')}>
                <SegmentedChoice
                  wide
                  label={t('columns.status')}
                  disabled={busy}
                  options={[
                    { value: 'on', text: t('settings.active') },
                    { value: 'off', text: t('settings.inactive') },
                  ]}
                  value={status ? 'on' : 'off'}
                  onChange={(chosen) => fill({ status: chosen === 'on' })}
                />
              </Field>
            </>
          )}
        </FormDialog>
      )}
      <DeleteQuestion desk={desk} view={view} title={t('settings.deletePaymentType')}>
        {({ name }) => (
          <>
            {t('settings.confirmDeleteQ')} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </SettingsLayout>
  );
}
