import { ArrowLeftRight, Merge, Trash2 } from 'lucide-react';
import { useRef } from 'react';
import type { Table } from '../../../../base/bills/storedBills.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../../kit/buttons/IconButton.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { tableOfBill } from '../tables.ts';
import type { BillGroup } from './groupHeldBills.ts';
import { relativeAgeText } from './heldAge.ts';
import type { HeldBillActions } from './heldBillActions.ts';
import { itemCountOf } from './heldFigures.ts';
import { itemsText } from './heldWords.ts';

export interface TableBillsDialogProps {
  readonly group: BillGroup;
  readonly now: number;
  readonly tables: readonly Table[];
  readonly actions: HeldBillActions;
  readonly onClose: () => void;
}

export function TableBillsDialog({ group, now, tables, actions, onClose }: TableBillsDialogProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { discard } = actions;
  const first = useRef<HTMLButtonElement>(null);
  const title = t('orders.tableBillsTitle', { name: group.title, count: group.bills.length });
  return (
    <Dialog open width="wide" className="table-bills" title={title} onClose={onClose} initialFocus={first}>
      <ul>
        {group.bills.map(({ bill, name }, at) => (
          <li key={String(bill.holdId)}>
            <div className="grow">
              <b className="cut" dir="auto">
                {name}
              </b>
              <small>{`${itemsText(t, itemCountOf(bill))} · ${relativeAgeText(t, bill.heldAt, now)}`}</small>
            </div>
            <Money amount={formatMoney(bill.total)} />
            <Button ref={at === 0 ? first : null} onClick={() => actions.resume(bill)}>
              {t('orders.openBill')}
            </Button>
            <Button onClick={() => actions.resume(bill, true)}>{t('orders.pay')}</Button>
            {tableOfBill(bill, tables) && (
              <>
                <IconButton kind="outline" label={t('orders.moveTable')} onClick={() => actions.choose('move', bill)}>
                  <ArrowLeftRight />
                </IconButton>
                <IconButton kind="outline" label={t('orders.merge')} onClick={() => actions.choose('merge', bill)}>
                  <Merge />
                </IconButton>
              </>
            )}
            {discard && (
              <IconButton kind="outline" danger label={t('orders.discard')} onClick={() => discard(bill)}>
                <Trash2 />
              </IconButton>
            )}
          </li>
        ))}
      </ul>
    </Dialog>
  );
}
