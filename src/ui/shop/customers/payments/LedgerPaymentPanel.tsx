// Money that a customer gives or gets, in a panel beside his account. The panel starts afresh each time it is opened.

import { useEffect, useRef } from 'react';
import { amountOwed } from '../../../../rules/shop/customers/collectionsDue.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import {
  defaultLedgerPaymentTypeId,
  type LedgerPaymentType,
  orderPaymentTypes,
} from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import type { LedgerEntry } from '../../../../rules/shop/customers/ledgerRecord.ts';
import {
  BillsLoadState,
  type ExcessMode,
  excessAmount,
  unallocatedAmount,
} from '../../../../rules/shop/customers/settlements.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { TextArea } from '../../../kit/fields/TextArea.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import { OverlayLoader } from '../../../kit/over/OverlayLoader.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useAmountText } from '../useAmountText.tsx';
import { createLedgerPaymentDesk, type PaymentField } from './ledgerPaymentDesk.ts';
import { PaymentQuestion } from './PaymentQuestion.tsx';
import { SettledBills } from './SettledBills.tsx';
import '../moneyForm.css';
import './payments.css';

export interface LedgerPaymentPanelProps {
  readonly show: boolean;
  readonly moneyType: 'in' | 'out';
  readonly customer: Customer;
  /** The customer's `totalBalance`: below 0 he owes the shop. */
  readonly currentBalance: number;
  /** Null for a new entry. Of an old one, only the comment can be changed. */
  readonly editingEntry: LedgerEntry | null;
  readonly paymentTypes: readonly LedgerPaymentType[];
  readonly onClose: () => void;
  /** The panel stays open until the component that opened it closes it. */
  readonly onSaved: (message: string, entry: LedgerEntry, mode: 'add' | 'edit') => void;
}

export function LedgerPaymentPanel({ show, ...rest }: LedgerPaymentPanelProps) {
  const { moneyType, customer, editingEntry } = rest;
  const key = [moneyType, customer.uuid, editingEntry?.uuid].join(); // not the ids, which change at the upload
  return show && <OpenPanel key={key} {...rest} />;
}

const TITLES = {
  in: ['customers.receivePayment', 'customers.collectingPaymentHint'],
  out: ['customers.makePayment', 'customers.givingPaymentHint'],
} as const;

function OpenPanel({ moneyType, customer, currentBalance, editingEntry, ...rest }: Omit<LedgerPaymentPanelProps, 'show'>) {
  const { paymentTypes, onClose, onSaved } = rest;
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const amountText = useAmountText();
  const { getMoneyDecimals, currencySymbol, moneyStep, zeroMoneyText } = shop.money;
  const isIn = moneyType === 'in';
  const [desk, view] = useDesk(() => createLedgerPaymentDesk({ ...shop, isIn, customer, edited: editingEntry }));
  const { amount, bills, billsState, isSaving, asks, problems, wrong } = view;
  const takesLong = useAfter(isSaving);
  const fields = useRef<HTMLDivElement>(null);
  const amountField = useRef<HTMLInputElement>(null);
  const commentField = useRef<HTMLTextAreaElement>(null);
  useEffect(() => {
    if (wrong.length > 0) fields.current?.querySelector<HTMLElement>('.fld.error :is(input, textarea, button)')?.focus();
  }, [wrong]);

  const isEdit = editingEntry !== null;
  const maySave = hasPermission(isEdit ? 'ACCESS_CUSTOMER_LEDGER_EDIT' : 'ACCESS_CUSTOMER_LEDGER_CREATE');
  const types = orderPaymentTypes(paymentTypes, { moneyIn: isIn, keepId: editingEntry?.paymentTypeId ?? null });
  const paymentTypeId = view.paymentTypeId ?? defaultLedgerPaymentTypeId(types);
  const type = types.find(({ id }) => String(id) === paymentTypeId) ?? null;

  const owed = amountOwed({ totalBalance: currentBalance });
  const decimals = getMoneyDecimals();
  const settles = isIn && !isEdit;
  const isLoading = billsState === BillsLoadState.LOADING;
  const hasNoBills = billsState === BillsLoadState.FAILED;
  const advance = settles && !isLoading ? excessAmount(billsState, amount, owed, decimals) : 0;
  const words = {
    name: customer.displayName || t('orders.theCustomer'),
    due: amountText(owed),
    extra: amountText(asks === 'settleNext' ? unallocatedAmount(bills, amount, decimals) : advance),
  };
  const whyAdvance = owed > 0 ? 'customers.keepAdvanceBodyOwes' : 'customers.keepAdvanceBody';

  const save = async (choice?: ExcessMode) => {
    const saved = maySave && (await desk.save({ type, owed, ...(choice && { choice }) }));
    if (!saved) return;
    const kept = { extra: amountText(saved.advance) };
    const received = saved.advance > 0 ? t('customers.paymentReceivedAdvance', kept) : t('customers.paymentReceived');
    const added = isIn ? received : t('customers.paymentRecorded');
    onSaved(isEdit ? t('customers.paymentUpdated') : added, saved.entry, isEdit ? 'edit' : 'add');
  };
  const isWrong = (field: PaymentField) => wrong.includes(field);
  const [title, hint] = TITLES[moneyType];

  return (
    <>
      <Drawer
        open
        className={isIn ? 'moneyIn' : 'moneyOut'}
        onClose={onClose}
        busy={isSaving}
        onSubmit={() => void save()}
        initialFocus={isEdit ? commentField : amountField}
        title={
          <>
            {t(isEdit ? 'customers.editPayment' : title)}
            <small>{t(hint)}</small>
          </>
        }
        footer={
          <>
            <Button kind="outline" disabled={isSaving} onClick={onClose}>
              {t('common.cancel')}
            </Button>
            {maySave && (
              <Button
                type="submit"
                kind={isIn ? 'next' : 'raised'}
                danger={!isIn}
                busy={isSaving || isLoading}
                busyText={t(isLoading ? 'customers.loadingBills' : 'customers.saving')}
              >
                {t(isEdit ? 'customers.update' : 'common.save')}
              </Button>
            )}
          </>
        }
      >
        <div className="moneyForm" ref={fields}>
          {problems.length > 0 && <ErrorAlert>{say(...problems)}</ErrorAlert>}
          {isEdit && <ErrorAlert kind="info">{t('customers.editDescriptionOnly')}</ErrorAlert>}
          <Field
            className="received"
            label={t('customers.amount')}
            must
            error={isWrong('amount')}
            doubt={advance > 0 && !hasNoBills ? t('customers.extraKeptAsAdvance', { extra: amountText(advance) }) : null}
          >
            <MoneyInput
              ref={amountField}
              size="till"
              currency={currencySymbol()}
              placeholder={zeroMoneyText()}
              step={Number(moneyStep())}
              min={0}
              value={amount}
              readOnly={isEdit || isSaving}
              onChange={(typed) => desk.type({ amount: typed })}
            />
          </Field>
          <div className="f2">
            <Field label={t('customers.paymentType')} error={isWrong('paymentTypeId')}>
              <Select
                options={[
                  { value: '', text: t('customers.selectOption') },
                  ...types.map(({ id, name }) => ({ value: String(id), text: name })),
                ]}
                value={paymentTypeId}
                disabled={isEdit || isSaving}
                onChange={(id) => desk.type({ paymentTypeId: id })}
              />
            </Field>
            <Field label={t('customers.paymentDate')} must error={isWrong('paymentDate')}>
              <DatePicker
                placeholder={t('customers.paymentDate')}
                max={shop.dates.todayKey()}
                value={view.day}
                disabled={isEdit || isSaving}
                onChange={(day) => desk.type({ day })}
              />
            </Field>
          </div>
          <Field label={t('customers.comment')} must error={isWrong('comment')}>
            <TextArea
              ref={commentField}
              rows={2}
              placeholder={t('customers.commentPlaceholder')}
              value={view.comment}
              readOnly={isSaving}
              onChange={(comment) => desk.type({ comment })}
            />
          </Field>
        </div>
        {isLoading && <p className="muted">{t('customers.loadingBills')}</p>}
        {hasNoBills && <ErrorAlert kind="warning">{t('customers.billsNotLoaded')}</ErrorAlert>}
        {bills.length > 0 && <SettledBills bills={bills} readOnly={isSaving} tick={desk.tick} give={desk.give} />}
        <OverlayLoader show={takesLong} text={t(isEdit ? 'customers.updating' : 'customers.saving')} />
      </Drawer>
      <PaymentQuestion
        asks={asks}
        reason={hasNoBills ? 'customers.keepAdvanceBodyNoBills' : whyAdvance}
        words={words}
        amountField={amountField}
        onAnswer={(choice) => void save(choice)}
        onClose={desk.stopAsking}
      />
    </>
  );
}
