import { type RefObject, useRef } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useAmountText } from '../useAmountText.tsx';
import { type Collected, createCollectDesk, type OwedBill } from './collectDesk.ts';
import '../moneyForm.css';
import './collect.css';

const NOTE_LENGTH = 200;

export interface CollectPaymentModalProps {
  readonly show: boolean;
  readonly order: OwedBill | null;
  readonly outstanding?: number;
  readonly onClose: () => void;
  /** Called with a message for the user, and with how much of the payment went to this bill. */
  readonly onSaved: (message: string, settled: number) => void;
  /** Where the focus goes when the dialog closes; left out, it returns to where it was. */
  readonly finalFocus?: RefObject<HTMLElement | null>;
}

export function CollectPaymentModal({ show, order, outstanding = 0, ...rest }: CollectPaymentModalProps) {
  return show && order && <Collecting key={`${order.uuid} ${outstanding}`} {...rest} order={order} outstanding={outstanding} />;
}

type CollectingProps = Omit<CollectPaymentModalProps, 'show'> & { readonly order: OwedBill; readonly outstanding: number };

function Collecting({ order, outstanding, onClose, onSaved, finalFocus }: CollectingProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const amountText = useAmountText();
  const { formatMoney, currencySymbol, moneyStep, zeroMoneyText } = shop.money;
  const receipt = order.receiptNumber || String(order.salesOrderId);
  const saved = ({ settled, advance }: Collected) =>
    onSaved(
      advance > 0 ? t('orders.paymentReceivedAdvance', { extra: amountText(advance) }) : t('orders.paymentReceivedSuccess'),
      settled,
    );
  const [desk, view] = useDesk(() =>
    createCollectDesk({
      ...shop,
      bill: order,
      outstanding,
      usualNote: t('orders.paymentForReceipt', { receipt }),
      onSaved: saved,
    }),
  );
  const changeButton = useRef<HTMLButtonElement>(null);
  const amountField = useRef<HTMLInputElement>(null);
  const save = (confirmed?: boolean) => {
    if (hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE')) void desk.save(confirmed);
  };
  const { amount, settle, extra } = desk.split();
  const advance = desk.advance();
  const { problem, isSaving, isLoading, isAsking, owed } = view;
  const words = {
    amount: amountText(amount),
    settled: amountText(settle),
    extra: amountText(advance),
    due: amountText(owed ?? 0),
    name: view.customerName || t('orders.theCustomer'),
  };
  const moreThanOwed = advance > extra && t(owed ? 'customers.keepAdvanceBodyOwes' : 'customers.keepAdvanceBody', words);

  return (
    <>
      <Dialog
        open
        onClose={onClose}
        title={t('orders.receivePayment')}
        busy={isSaving}
        onSubmit={() => save()}
        {...(finalFocus && { finalFocus })}
        footer={
          <>
            <Button kind="outline" disabled={isSaving} onClick={onClose}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" kind="next" busy={isSaving || isLoading} busyText={isSaving ? t('orders.saving') : undefined}>
              {advance > 0 ? t('orders.receiveWithAdvance', words) : t('orders.receivePayment')}
            </Button>
          </>
        }
      >
        <div className="collect moneyForm">
          <p className="about">
            <span>
              {t('orders.receiptNo')}{' '}
              <b>
                <bdi>#{receipt}</bdi>
              </b>
            </span>
            <span>
              {t('orders.outstanding')} <Money className="bad" amount={formatMoney(outstanding)} />
            </span>
          </p>
          {problem !== null && <ErrorAlert>{say(problem)}</ErrorAlert>}
          <Field
            className="received"
            label={t('orders.amountReceived')}
            doubt={moreThanOwed || (advance > 0 ? t('orders.overDueNote', words) : null)}
          >
            <MoneyInput
              ref={amountField}
              size="till"
              currency={currencySymbol()}
              placeholder={zeroMoneyText()}
              step={Number(moneyStep())}
              min={0}
              value={view.amount}
              readOnly={isSaving}
              onChange={(typed) => desk.type({ amount: typed })}
            />
          </Field>
          <div className="f2">
            <Field label={t('orders.paymentMethod')}>
              <Select
                options={view.paymentTypes.map(({ id, name }) => ({ value: String(id), text: name }))}
                value={view.paymentTypeId || null}
                placeholder={t('customers.selectOption')}
                disabled={isSaving}
                onChange={(paymentTypeId) => desk.type({ paymentTypeId })}
              />
            </Field>
            <Field label={t('orders.paymentDate')}>
              <DatePicker
                placeholder={t('orders.paymentDate')}
                max={shop.dates.todayKey()}
                value={view.date}
                disabled={isSaving}
                onChange={(date) => desk.type({ date })}
              />
            </Field>
          </div>
          <Field label={t('orders.note')}>
            <TextInput
              placeholder={t('orders.notePlaceholder')}
              maxLength={NOTE_LENGTH}
              value={view.note}
              readOnly={isSaving}
              onChange={(note) => desk.type({ note })}
            />
          </Field>
        </div>
      </Dialog>
      <Dialog
        open={isAsking}
        width="small"
        onClose={desk.stopAsking}
        initialFocus={changeButton} // so that a second Enter doesn't book an advance
        finalFocus={amountField}
        title={t('orders.keepAdvanceTitle', words)}
        footer={
          <>
            <Button ref={changeButton} kind="outline" onClick={desk.stopAsking}>
              {t('orders.changeAmount')}
            </Button>
            <Button kind="next" onClick={() => save(true)}>
              {t('orders.keepAsAdvance')}
            </Button>
          </>
        }
      >
        <p className="say">{moreThanOwed || t('orders.keepAdvanceBody', words)}</p>
      </Dialog>
    </>
  );
}
