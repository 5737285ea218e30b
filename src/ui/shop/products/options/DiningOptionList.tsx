import { useMemo } from 'react';
import type { JsonRecord } from '../../../../rules/values.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { ListTable } from '../../../frame/lists/ListTable.tsx';
import type { OfficeProps } from '../../../frame/lists/officeProps.ts';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type ListKind, optionKeyOf } from './kinds/optionKind.ts';
import { createOptionListDesk } from './optionDesks.ts';

const DINING_OPTION: ListKind = Object.freeze<ListKind>({
  list: ({ listDiningOptions }) => listDiningOptions,
  notLoaded: 'settings.failedLoadDiningOptions',
});

/** Where guests eat. Shown only: a new bill begins with the first of them. */
export default function DiningOptionList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const [desk, view] = useDesk(() => createOptionListDesk(DINING_OPTION, shop));
  const columns = useMemo<readonly Column<JsonRecord>[]>(
    () => [
      { id: 'name', head: t('columns.name'), cell: ({ name }) => <bdi>{String(name ?? '')}</bdi>, bold: true, sortable: true },
    ],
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
        keyOf={optionKeyOf}
        label={t('sidebar.diningOptions')}
        columns={columns}
        noneFound={none}
        noneYet={none}
      />
    </SettingsLayout>
  );
}
