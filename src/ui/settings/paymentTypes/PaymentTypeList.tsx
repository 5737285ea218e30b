import { useMemo } from 'react';
import type { PaymentType } from '../../../rules/shop/billing/payment/paymentTypes.ts';
import { useDates, useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { AddButton } from '../../frame/lists/AddButton.tsx';
import { createEditor } from '../../frame/lists/desk/editor.ts';
import { createListDesk } from '../../frame/lists/desk/listDesk.ts';
import { EditedTable } from '../../frame/lists/EditedTable.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { useEditedList } from '../../frame/lists/useEditedList.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import type { Column } from '../../kit/data/DataTable.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { NameField } from '../../shop/products/options/parts/NameField.tsx';
import { PAYMENT_TYPE_NAME_MAX, paymentTypeForm, paymentTypeList } from './paymentTypeSource.ts';

const DASH = '—';

const keyOf = ({ id }: PaymentType) => String(id);
const fixedText = ({ isBuiltIn }: PaymentType) => (isBuiltIn ? '' : null);

/** The payment types that a cashier can choose from. */
export default function PaymentTypeList(props: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { formatDateTime } = useDates();
  const list = useEditedList(
    'PAYMENTTYPE',
    () => createListDesk(paymentTypeList(shop), shop.log),
    (desk) => createEditor(paymentTypeForm(shop), desk, shop.log),
  );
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
    ],
    [t, formatDateTime],
  );
  return (
    <SettingsLayout
      {...props}
      activeScreen={ScreenId.PAYMENT_TYPE_LIST}
      title={t('sidebar.paymentTypes')}
      actions={
        list.may.create && (
          <AddButton view={list.view} text={t('settings.addPaymentTypeBtn')} onAdd={() => list.editor.edit(null)} />
        )
      }
    >
      <EditedTable
        list={list}
        keyOf={keyOf}
        label={t('sidebar.paymentTypes')}
        columns={columns}
        noneFound={t('settings.noMatch')}
        noneYet={t('settings.noPaymentTypesYet')}
        actionsHead={t('columns.action')}
        fixedText={fixedText}
        formTitle={t(list.form?.edited ? 'settings.editPaymentType' : 'settings.addPaymentType')}
        deleteTitle={t('settings.deletePaymentType')}
        deleteWords={t('settings.confirmDeleteQ')}
      >
        {(fields) => (
          <>
            <NameField
              {...fields}
              label={t('settings.paymentTypeName')}
              maxLength={PAYMENT_TYPE_NAME_MAX}
              placeholder={t('settings.enterPaymentTypeName')}
            />
            <Field label={t('columns.status')}>
              <SegmentedChoice
                wide
                label={t('columns.status')}
                disabled={fields.busy}
                options={[
                  { value: 'on', text: t('settings.active') },
                  { value: 'off', text: t('settings.inactive') },
                ]}
                value={fields.form.status ? 'on' : 'off'}
                onChange={(chosen) => fields.fill({ status: chosen === 'on' })}
              />
            </Field>
          </>
        )}
      </EditedTable>
    </SettingsLayout>
  );
}
