import { ArrowLeftRight, Merge, Trash2 } from 'lucide-react';
import { useEffect, useRef } from 'react';
import type { Table } from '../../../../base/bills/storedBills.ts';
import { useMoney, useSettings } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { OnlineOrderBadge } from '../../../online/OnlineOrderBadge.tsx';
import { tableOfBill } from '../tables.ts';
import type { TableBill } from './groupHeldBills.ts';
import { AgeBadge, HeldTime } from './HeldTime.tsx';
import type { HeldBillActions } from './heldBillActions.ts';
import { itemCountOf, previewOf } from './heldFigures.ts';
import type { HeldOrdersDesk, HeldOrdersView } from './heldOrdersDesk.ts';
import { itemsText } from './heldWords.ts';
import { TitleField } from './TitleField.tsx';

export interface HeldBillCardProps extends TableBill {
  readonly desk: HeldOrdersDesk;
  readonly view: HeldOrdersView;
  readonly tables: readonly Table[];
  readonly actions: HeldBillActions;
}

export function HeldBillCard({ bill, name, desk, view, tables, actions }: HeldBillCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const dining = useSettings().isDiningOptionEnabled() ? bill.diningName : null;
  const { heldAt, orderCode, customerName } = bill;
  const { discard } = actions;
  const { renamed, now } = view;
  const isRenamed = renamed !== null && renamed.holdId === bill.holdId;
  const editButton = useFocusBack(isRenamed);
  const shownName = name || t('orders.holdNumber', { id: String(bill.holdId) });

  return (
    <article className="held" aria-label={shownName}>
      <header>
        {isRenamed ? (
          <TitleField title={renamed.title} onType={desk.typeTitle} onKeep={desk.keepTitle} onLeave={desk.leaveTitle} />
        ) : (
          <>
            <h2 className="cut" dir="auto" title={shownName}>
              {shownName}
            </h2>
            <Button kind="text" className="edit" ref={editButton} onClick={() => actions.rename(bill)}>
              {t('common.edit')}
            </Button>
          </>
        )}
      </header>
      <HeldTime heldAt={heldAt} now={now} />
      <div className="amt">
        <MoneyFigure amount={formatMoney(bill.total)} />
        <span>{itemsText(t, itemCountOf(bill))}</span>
      </div>
      <p className="pre" dir="auto">
        {previewOf(bill) || t('orders.noItems')}
      </p>
      <div className="tags">
        <AgeBadge heldAt={heldAt} now={now} />
        <OnlineOrderBadge orderCode={orderCode} />
        {customerName !== '' && (
          <span className="tag cut" dir="auto">
            {customerName}
          </span>
        )}
        {dining && <span className="tag">{dining}</span>}
      </div>
      <footer>
        <Button onClick={() => actions.resume(bill)}>{t('orders.resumeOrder')}</Button>
        {tableOfBill(bill, tables) && (
          <>
            <Button kind="text" onClick={() => actions.choose('move', bill)}>
              <ArrowLeftRight />
              {t('orders.moveTable')}
            </Button>
            <Button kind="text" onClick={() => actions.choose('merge', bill)}>
              <Merge />
              {t('orders.merge')}
            </Button>
          </>
        )}
        {discard && (
          <Button kind="text" danger onClick={() => discard(bill)}>
            <Trash2 />
            {t('orders.discard')}
          </Button>
        )}
      </footer>
    </article>
  );
}

/** Focuses the button again when the title field closes, so that a cashier who works by keyboard goes on where he was. */
function useFocusBack(isTyped: boolean) {
  const button = useRef<HTMLButtonElement>(null);
  const wasTyped = useRef(isTyped);
  useEffect(() => {
    if (wasTyped.current && !isTyped && document.activeElement === document.body) button.current?.focus();
    wasTyped.current = isTyped;
  }, [isTyped]);
  return button;
}
