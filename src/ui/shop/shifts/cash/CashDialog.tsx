import { ArrowDown, ArrowUp } from 'lucide-react';
import type { CashEntry } from '../../../base/api/shifts.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type CashMode, createCashDesk } from './cashDesk.ts';

export interface CashDialogProps {
  readonly mode: CashMode;
  readonly onSubmit: (entry: CashEntry) => Promise<unknown>;
  readonly onClose: () => void;
}

const LONGEST_REASON = 200;

export function CashDialog({ mode, onSubmit, onClose }: CashDialogProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { calls, money, log } = useShop();
  const [desk, view] = useDesk(() => createCashDesk({ mode, calls: calls.shifts, money, log }));
  const { amount, reason, categories, paymentTypes, categoryId, paymentTypeId, problem, busy } = view;
  const title = t(mode === 'in' ? 'shift.cashIn' : 'shift.cashOut');
  const isAmountWrong = problem === 'shift.enterValidAmount';
  const options = (list: typeof categories) => list.map(({ id, name }) => ({ value: id, text: name }));
  return (
    <Dialog
      open
      className="cash-move"
      title={title}
      busy={busy}
      onClose={onClose}
      onSubmit={() => void desk.save(onSubmit, onClose)}
      footer={
        <>
          <Button kind="outline" disabled={busy} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button kind="next" type="submit" busy={busy} busyText={t('shift.saving')}>
            {mode === 'in' ? <ArrowDown /> : <ArrowUp />}
            {title}
          </Button>
        </>
      }
    >
      <Field label={t('shift.amount')} error={isAmountWrong && t('shift.enterValidAmount')}>
        <MoneyInput
          className="sum"
          currency={money.currencySymbol()}
          value={amount}
          onChange={(typed) => desk.set({ amount: typed })}
          min={0}
          step={Number(money.moneyStep())}
          placeholder={money.zeroMoneyText()}
        />
      </Field>
      <div className="f2">
        <Field label={t('shift.category')}>
          <Select
            options={options(categories)}
            value={categoryId}
            onChange={(id) => desk.set({ categoryId: id })}
            placeholder={t('shift.noCategories')}
          />
        </Field>
        <Field label={t('shift.paymentType')}>
          <Select
            options={options(paymentTypes)}
            value={paymentTypeId}
            onChange={(id) => desk.set({ paymentTypeId: id })}
            placeholder={t('shift.noPaymentTypes')}
          />
        </Field>
      </div>
      <Field label={t('shift.reason')}>
        <TextInput
          size="form"
          value={reason}
          onChange={(words) => desk.set({ reason: words })}
          maxLength={LONGEST_REASON}
          placeholder={t(mode === 'in' ? 'shift.cashInReasonHint' : 'shift.cashOutReasonHint')}
        />
      </Field>
      {problem && !isAmountWrong && <ErrorAlert>{say(problem)}</ErrorAlert>}
    </Dialog>
  );
}
