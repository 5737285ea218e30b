import { useRef } from 'react';
import type { HeldBill, Table } from '../../../../base/bills/storedBills.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { tableBillNameOf } from '../tableBills.ts';
import type { HeldOrdersDesk } from './heldOrdersDesk.ts';
import { freeTablesOf, mergeCandidatesOf } from './tableMoves.ts';

export interface TableChoiceDialogProps {
  readonly mode: 'move' | 'merge';
  readonly bill: HeldBill;
  readonly bills: readonly HeldBill[];
  readonly tables: readonly Table[];
  readonly desk: HeldOrdersDesk;
}

const nameOf = ({ title, billLetter }: HeldBill) => tableBillNameOf(title, billLetter);

/** Chooses the table to which a held bill moves, or the bill with which it is merged. */
export function TableChoiceDialog({ mode, bill, bills, tables, desk }: TableChoiceDialogProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const first = useRef<HTMLButtonElement>(null);
  const isMove = mode === 'move';
  const free = isMove ? freeTablesOf(tables, bills) : [];
  const others = isMove ? [] : mergeCandidatesOf(tables, bills, bill.holdId);
  const isEmpty = free.length + others.length === 0;
  return (
    <Dialog
      open
      className="table-choice"
      title={t(isMove ? 'orders.moveTable' : 'orders.mergeTitle')}
      onClose={() => desk.choose(null)}
      initialFocus={first}
    >
      <p className="say">{t(isMove ? 'orders.moveTableHint' : 'orders.mergeHint', { name: nameOf(bill) })}</p>
      {isEmpty && <p className="muted">{t(isMove ? 'orders.noFreeTable' : 'orders.noMergeBill')}</p>}
      <div className="choices">
        {free.map((table, at) => (
          <Button key={table.id} ref={at === 0 ? first : null} onClick={() => desk.moveTo(table)}>
            <b dir="auto">{table.name}</b>
          </Button>
        ))}
        {others.map(({ bill: other, table }, at) => (
          <Button key={String(other.holdId)} ref={at === 0 ? first : null} onClick={() => desk.mergeWith(other)}>
            <b dir="auto">{nameOf(other) || table.name}</b>
            <span className="tx"> · </span>
            <Money amount={formatMoney(other.total)} />
          </Button>
        ))}
      </div>
    </Dialog>
  );
}
