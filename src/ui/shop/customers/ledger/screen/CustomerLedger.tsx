import { useState } from 'react';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { OnNavigate, ScreenData } from '../../../../base/screenData.ts';
import { ScreenId } from '../../../../base/screenId.ts';
import { useTaxWord } from '../../../../base/useTaxWord.tsx';
import { AdminLayout } from '../../../../frame/AdminLayout.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { Account } from './Account.tsx';
import { FindAccount } from './FindAccount.tsx';
import './ledgerScreen.css';

export interface CustomerLedgerProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** `customer`: the one whose account was open when a shift had to be opened first. */
  readonly screenData: ScreenData<'customerLedger'>;
}

/** Finds a customer, then shows his account and adds entries to it. */
export default function CustomerLedger({ onNavigate, onLogout, screenData }: CustomerLedgerProps) {
  const { t } = useLanguage();
  useTaxWord();
  const [chosen, setChosen] = useState<Customer | null>(screenData.customer ?? null);
  return (
    <AdminLayout
      currentScreen={ScreenId.CUSTOMER_LEDGER}
      title={t('customers.customerLedger')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      {chosen ? (
        <Account
          customer={chosen}
          onBack={() => setChosen(null)}
          onViewBill={(orderId) => onNavigate(ScreenId.ORDER_DETAIL, { orderId })}
        />
      ) : (
        <FindAccount onChoose={setChosen} />
      )}
    </AdminLayout>
  );
}
