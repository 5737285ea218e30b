// All customers of the shop, found by name or number, with what they owe. A press on one opens his profile.

import { Upload } from 'lucide-react';
import { useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { CustomerImportDialog } from '../import/CustomerImportDialog.tsx';
import { AddCustomer } from './AddCustomer.tsx';
import { createDirectoryDesk } from './directoryDesk.ts';
import { People } from './People.tsx';

export interface CustomerListProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `filter` is the one to begin with. `customer` is the one whose profile was open when a shift had to be opened first. */
  readonly screenData: ScreenData<'customerList'>;
}

/** The frame around the list. It reads nothing from the desk, so that typing renders the rows again, but not the menus. */
export default function CustomerList({ onNavigate, onLogout, screenData }: CustomerListProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const [desk] = useState(() => {
    const { filter = 'all', customer = null } = screenData;
    return createDirectoryDesk({ ...shop, filter, opened: customer });
  });
  const [isImporting, setImporting] = useState(false);
  return (
    <AdminLayout
      currentScreen={ScreenId.CUSTOMER_LIST}
      title={t('customers.title')}
      onNavigate={onNavigate}
      onLogout={onLogout}
      actions={
        hasPermission('ACCESS_CUSTOMER_CREATE') && (
          <>
            <Button kind="outline" size="form" onClick={() => setImporting(true)}>
              <Upload />
              {t('customerImport.importButton')}
            </Button>
            <AddCustomer onAdd={() => desk.openForm(null)} />
          </>
        )
      }
    >
      <People desk={desk} onNavigate={onNavigate} />
      <CustomerImportDialog show={isImporting} onClose={() => setImporting(false)} onDone={desk.imported} />
    </AdminLayout>
  );
}
