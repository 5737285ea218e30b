import { Plus } from 'lucide-react';
import { useEffect, useRef } from 'react';
import type { Table } from '../../base/bills/storedBills.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { DoneToast } from '../../frame/lists/DoneToast.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { RowButtons } from '../../frame/lists/RowButtons.tsx';
import { useRights } from '../../frame/lists/useRights.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { ConfirmDialog } from '../../kit/over/ConfirmDialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useTables } from '../../shop/billing/held/useTables.tsx';
import { TableForm } from './TableForm.tsx';
import { createTablesDesk } from './tablesDesk.ts';
import './tables.css';

/** The tables at which a restaurant keeps its open bills. */
export default function TableList(props: OfficeProps) {
  const { t } = useLanguage();
  const { settings } = useShop();
  return (
    <SettingsLayout {...props} activeScreen={ScreenId.TABLE_LIST} title={t('settings.tables')}>
      <Sheet>
        {settings.isRestaurantBusiness() ? (
          <TablesCard />
        ) : (
          <ErrorAlert kind="info">{t('settings.tablesNotRestaurant')}</ErrorAlert>
        )}
      </Sheet>
    </SettingsLayout>
  );
}

function TablesCard() {
  const { t } = useLanguage();
  const may = useRights('DININGOPTION');
  const tableStore = useTables();
  const [desk, { tables, form, problem, asked, notDeleted, done }] = useDesk(() => createTablesDesk(tableStore));

  const opener = useRef<Element | null>(null); // the button that opened the form, and gets the focus back
  const isOpen = form !== null;
  useEffect(() => {
    if (!isOpen && opener.current instanceof HTMLElement) opener.current.focus();
  }, [isOpen]);
  const add = useRef<HTMLButtonElement>(null);
  const remove = () => {
    desk.remove();
    requestAnimationFrame(() => {
      if (document.activeElement === document.body) add.current?.focus(); // the deleted row had the focus
    });
  };
  const edit = (table: Table | null) => {
    opener.current = document.activeElement;
    desk.edit(table);
  };

  return (
    <div className="restaurantTables">
      <header>
        <p>{t('settings.tablesLocal')}</p>
        {may.create && (
          <Button ref={add} kind={tables.length === 0 ? 'next' : 'raised'} size="form" hidden={isOpen} onClick={() => edit(null)}>
            <Plus />
            {t('settings.tableNew')}
          </Button>
        )}
      </header>
      {form && <TableForm desk={desk} form={form} problem={problem} />}
      {tables.length === 0 && !form && <EmptyState title={t('settings.tablesEmpty')} />}
      <ul>
        {tables.map((table) => (
          <li key={table.id}>
            <b dir="auto">{table.name}</b>
            <RowButtons row={table} onEdit={may.edit ? edit : null} onDelete={may.remove ? desk.ask : null} />
          </li>
        ))}
      </ul>
      {asked && (
        <ConfirmDialog
          open
          title={t('common.delete')}
          confirm={t('common.delete')}
          cancel={t('common.cancel')}
          onConfirm={remove}
          onClose={() => desk.ask(null)}
          problem={notDeleted && <ErrorAlert>{t('settingsScreens.saveFailed')}</ErrorAlert>}
        >
          {t('settings.tableDeleteConfirm', { name: asked.name })}
        </ConfirmDialog>
      )}
      <DoneToast done={done} onClose={desk.forgetDone} />
    </div>
  );
}
