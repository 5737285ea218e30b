import { useMemo } from 'react';
import { PERCENTAGE } from '../../../../rules/shop/billing/billTotals.ts';
import type { Charge } from '../../../../rules/shop/products/optionRecords.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { AddButton } from '../../../frame/lists/AddButton.tsx';
import { EditedTable } from '../../../frame/lists/EditedTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CHARGE } from './kinds/chargeKind.ts';
import { NameField } from './parts/NameField.tsx';
import { Worth, WorthFields } from './parts/WorthFields.tsx';
import { useOptionList } from './useOptionList.tsx';

const DASH = '—';

/** The charges on top of the goods, such as packing or service. */
export default function OtherChargesList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const { currencySymbol } = useMoney();
  const { formatDateTime } = useDates();
  const list = useOptionList(CHARGE, 'OTHERCHARESONBILL');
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
    ],
    [t, formatDateTime],
  );
  return (
    <SettingsLayout
      activeScreen={ScreenId.OTHER_CHARGES_LIST}
      title={t('settings.otherChargesOnBill')}
      actions={list.may.create && <AddButton view={list.view} text={t('settings.addNew')} onAdd={() => list.editor.edit(null)} />}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <EditedTable
        list={list}
        keyOf={recordKeyOf}
        label={t('settings.otherChargesOnBill')}
        columns={columns}
        noneFound={t('settings.noMatch')}
        noneYet={t('settings.noChargesYet')}
        actionsHead={t('columns.action')}
        formTitle={t(list.form?.edited ? 'settings.editCharge' : 'settings.addCharge')}
        deleteTitle={t('settings.deleteCharge')}
        deleteWords={t('common.delete')}
      >
        {(fields) => (
          <>
            <NameField {...fields} label={t('columns.name')} />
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
      </EditedTable>
    </SettingsLayout>
  );
}
