import { useMemo } from 'react';
import type { Charge } from '../../../../rules/shop/products/optionRecords.ts';
import { useDates, useMoney, useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { DeleteQuestion } from '../../../frame/lists/DeleteQuestion.tsx';
import { FormDialog } from '../../../frame/lists/FormDialog.tsx';
import { ListTable } from '../../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { RowButtons } from '../../../frame/lists/RowButtons.tsx';
import { useListNews } from '../../../frame/lists/useListNews.tsx';
import { useRights } from '../../../frame/lists/useRights.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CHARGE } from './kinds/chargeKind.ts';
import { OPTION_NAME_MAX, optionKeyOf } from './kinds/optionKind.ts';
import { PERCENTAGE } from './kinds/worth.ts';
import { createOptionEditor, createOptionListDesk } from './optionDesks.ts';
import { Worth, WorthFields } from './parts/WorthFields.tsx';

const DASH = '—';

/** What comes on top of the goods: packing, service. */
export default function OtherChargesList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { currencySymbol } = useMoney();
  const { formatDateTime } = useDates();
  const may = useRights('OTHERCHARESONBILL');
  const [desk, view] = useDesk(() => createOptionListDesk(CHARGE, shop));
  useListNews(desk);
  const [editor, { form, saving }] = useDesk(() => createOptionEditor(CHARGE, desk, shop));
  const onEdit = may.edit ? editor.edit : null;
  const onDelete = may.remove ? desk.ask : null;
  const columns = useMemo<readonly Column<Charge>[]>(
    () => [
      {
        id: 'name',
        head: t('columns.name'),
        cell: ({ name, defaultAddToBill }) => (
          <span className="named">
            <bdi>{name}</bdi>
            {defaultAddToBill && <Badge kind="success">{t('settings.defaultAddToBill')}</Badge>}
          </span>
        ),
        bold: true,
        sortable: true,
      },
      {
        id: 'value',
        head: t('columns.value'),
        cell: (row) => <Worth {...row} />,
        end: true,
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
              cell: (row: Charge) => <RowButtons row={row} onEdit={onEdit} onDelete={onDelete} />,
            },
          ]
        : []),
    ],
    [t, formatDateTime, onEdit, onDelete],
  );
  return (
    <SettingsLayout
      activeScreen={ScreenId.OTHER_CHARGES_LIST}
      title={t('settings.otherChargesOnBill')}
      actions={may.create && <AddButton view={view} text={t('settings.addNew')} onAdd={() => editor.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListTable
        desk={desk}
        view={view}
        keyOf={optionKeyOf}
        label={t('settings.otherChargesOnBill')}
        columns={columns}
        noneFound={t('settings.noMatch')}
        noneYet={t('settings.noChargesYet')}
      />
      {form && (
        <FormDialog
          editor={editor}
          form={form}
          saving={saving}
          title={t(form.edited ? 'settings.editCharge' : 'settings.addCharge')}
        >
          {(fields) => (
            <>
              <Field label={t('columns.name')} must error={fields.isWrong('name')}>
                <TextInput
                  dir="auto"
                  maxLength={OPTION_NAME_MAX}
                  readOnly={fields.busy}
                  value={fields.form.name}
                  onChange={(name) => fields.fill({ name })}
                />
              </Field>
              <WorthFields
                {...fields}
                valueLabel={
                  fields.form.type === PERCENTAGE
                    ? t('settings.percentageInput')
                    : t('settings.amountInput', { sym: currencySymbol() })
                }
              />
              <Checkbox
                checked={fields.form.defaultAddToBill}
                disabled={fields.busy}
                onChange={(defaultAddToBill) => fields.fill({ defaultAddToBill })}
              >
                {t('settings.addToBillDefault')}
              </Checkbox>
            </>
          )}
        </FormDialog>
      )}
      <DeleteQuestion desk={desk} view={view} title={t('settings.deleteCharge')}>
        {({ name }) => (
          <>
            {t('common.delete')} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </SettingsLayout>
  );
}
