import { useState } from 'react';
import { shortBillNumber } from '../../../../rules/shop/customers/settlementBreakdown.ts';
import type { PendingBill } from '../../../../rules/shop/customers/settlements.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { NumberInput } from '../../../kit/fields/NumberInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { LedgerPaymentDesk } from './ledgerPaymentDesk.ts';

interface SettledBillsProps extends Pick<LedgerPaymentDesk, 'tick' | 'give'> {
  readonly bills: readonly PendingBill[];
  readonly readOnly: boolean;
}

/** The bills that the payment is used for, and how much each of them gets. */
export function SettledBills({ bills, ...row }: SettledBillsProps) {
  const { t } = useLanguage();
  const { formatMoney, roundAtDecimals } = useMoney();
  const total = roundAtDecimals(bills.reduce((sum, { amount, checked }) => sum + (checked ? amount : 0), 0));
  return (
    <section className="settledBills">
      <h3>{t('customers.settleAgainstPending')}</h3>
      <table className="data-table">
        <thead>
          <tr>
            <td />
            <th scope="col">{t('customers.order')}</th>
            <th scope="col" className="n">
              {t('customers.pending')}
            </th>
            <th scope="col" className="n">
              {t('customers.settle')}
            </th>
          </tr>
        </thead>
        <tbody>
          {bills.map((bill) => (
            <BillRow key={bill.orderUUId} bill={bill} {...row} />
          ))}
        </tbody>
        {total > 0 && (
          <tfoot>
            <tr>
              <td colSpan={3}>{t('customers.settlementTotal')}</td>
              <td className="n">
                <Money amount={formatMoney(total)} />
              </td>
            </tr>
          </tfoot>
        )}
      </table>
    </section>
  );
}

type BillRowProps = Omit<SettledBillsProps, 'bills'> & { readonly bill: PendingBill };

function BillRow({ bill, tick, give, readOnly }: BillRowProps) {
  const { t } = useLanguage();
  const { formatMoney, toFixedMoney, moneyStep } = useMoney();
  const { formatDate } = useDates();
  const [typed, setTyped] = useState('');
  const { orderUUId, checked, amount, pendingAmount } = bill;
  const number = bill.receiptNumber || String(bill.salesOrderId ?? '');
  const name = `#${number}`;
  const stands = checked ? toFixedMoney(amount) : '';
  return (
    <tr className={checked ? 'sel' : undefined}>
      <td>
        <Checkbox label={name} checked={checked} disabled={readOnly} onChange={(on) => tick(orderUUId, on)} />
      </td>
      <td title={name}>
        <b>
          <bdi>#{shortBillNumber(number)}</bdi>
        </b>
        {bill.orderedDate && <small>{formatDate(bill.orderedDate)}</small>}
      </td>
      <td className="n bad">
        <Money amount={formatMoney(pendingAmount)} />
      </td>
      <td className="n">
        <NumberInput
          kind="money"
          size="row"
          aria-label={`${t('customers.settle')} ${name}`}
          value={Number(typed) === (checked ? amount : 0) ? typed : stands} // so that "12." stays while 12.5 is being typed
          written={stands}
          step={Number(moneyStep())}
          min={0}
          max={pendingAmount}
          readOnly={readOnly}
          onFocus={() => setTyped(stands)}
          onChange={(text) => {
            setTyped(text);
            give(orderUUId, text);
          }}
        />
      </td>
    </tr>
  );
}
