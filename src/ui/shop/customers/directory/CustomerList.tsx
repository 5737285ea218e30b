// Everybody whom the shop knows: found by name or number, with what he owes. One press opens all about him.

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
  /** `filter`: what the list begins with. `customer`: who was open when a shift had to be started first. */
  readonly screenData: ScreenData<'customerList'>;
}

/** The frame around the list: it looks at nothing on the desk, so a letter that is typed draws the rows anew and no menu. */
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
