import type { Table } from '../../../../base/bills/storedBills.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { DiscardQuestion } from '../DiscardQuestion.tsx';
import type { BillGroup } from './groupHeldBills.ts';
import type { HeldBillActions } from './heldBillActions.ts';
import type { HeldOrdersDesk, HeldOrdersView } from './heldOrdersDesk.ts';
import { TableBillsDialog } from './TableBillsDialog.tsx';
import { TableChoiceDialog } from './TableChoiceDialog.tsx';

export interface HeldOrdersDialogsProps {
  readonly desk: HeldOrdersDesk;
  readonly view: HeldOrdersView;
  readonly groups: readonly BillGroup[];
  readonly tables: readonly Table[];
  readonly actions: HeldBillActions;
}

export function HeldOrdersDialogs({ desk, view, groups, tables, actions }: HeldOrdersDialogsProps) {
  const { t } = useLanguage();
  const { openGroup, choice, discarded, problem, now } = view;
  const group = groups.find(({ key, bills }) => key === openGroup && bills.length > 1);
  return (
    <>
      {group && (
        <TableBillsDialog group={group} now={now} tables={tables} actions={actions} onClose={() => desk.openGroup(null)} />
      )}
      {choice && <TableChoiceDialog {...choice} bills={view.bills} tables={tables} desk={desk} />}
      <DiscardQuestion bill={discarded} onDiscard={desk.discard} onClose={() => desk.askDiscard(null)} />
      <Dialog
        open={problem !== null}
        width="small"
        title={t('orders.heldOrders')}
        onClose={desk.closeProblem}
        footer={
          <Button kind="next" onClick={desk.closeProblem}>
            {t('common.ok')}
          </Button>
        }
      >
        <p className="say" role="alert">
          {problem && t(problem)}
        </p>
      </Dialog>
    </>
  );
}
