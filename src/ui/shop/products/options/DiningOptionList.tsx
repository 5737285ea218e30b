import { useMemo } from 'react';
import type { DiningOption } from '../../../../rules/shop/products/optionRecords.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { onCatalogChange } from '../../../base/status/catalogChange.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { createListDesk } from '../../../frame/lists/desk/listDesk.ts';
import { ListTable } from '../../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** Where guests can eat. The list can't be changed here; a new bill begins with its first entry. */
export default function DiningOptionList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const { calls, status, log } = useShop();
  const [desk, view] = useDesk(() =>
    createListDesk<DiningOption>(
      {
        read: () => calls.catalog.listDiningOptions(),
        notLoaded: 'settings.failedLoadDiningOptions',
        watch: (changed) => onCatalogChange(status, changed),
      },
      log,
    ),
  );
  const columns = useMemo<readonly Column<DiningOption>[]>(
    () => [{ id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{name}</bdi>, bold: true, sortable: true }],
    [t],
  );
  const none = t('settings.noDiningOptions');
  return (
    <SettingsLayout
      activeScreen={ScreenId.DINING_OPTION_LIST}
      title={t('sidebar.diningOptions')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListTable
        desk={desk}
        view={view}
        keyOf={({ id }) => String(id)}
        label={t('sidebar.diningOptions')}
        columns={columns}
        noneFound={none}
        noneYet={none}
      />
    </SettingsLayout>
  );
}
