// Takes the money for the bill on the counter's screen: cash with its change, or several ways to pay. It only says how the bill is paid; the
// bill is saved by the screen.

import { ArrowLeft, ArrowLeftRight, Check, Delete, TriangleAlert } from 'lucide-react';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { denominationsFor } from '../../../../../rules/shop/billing/payment/cashNotes.ts';
import { paymentTypeDisplayName } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import type { CountedPayment } from '../../../../base/bills/storedBills.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { giveStrayCode } from '../../../../kit/base/strayCode.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import type { KeypadKey } from '../../../../kit/fields/typing/keypadText.ts';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { CustomerPicker } from '../../../customers/CustomerPicker.tsx';
import { methodPicture } from '../../payment/methodPicture.tsx';
import { type CounterMethod, type CounterPaymentSelection, inParts } from './paymentChoice.ts';
import * as money from './takeMoney.ts';
import { useTakingKeys } from './useTakingKeys.tsx';
import './pay.css';

export interface CounterPaymentModalProps {
  readonly show: boolean;
  readonly totals: { readonly netPrice: number };
  readonly customer: Customer | null;
  readonly methods: readonly CounterMethod[];
  readonly preSelectedMethodId: number | null;
  /** The parts that were counted before, when the bill is paid in parts. */
  readonly counted: readonly CountedPayment[];
  readonly onComplete: (choice: CounterPaymentSelection) => void;
  readonly onClose: () => void;
  readonly onSetCustomer: (customer: Customer | null) => void;
  readonly onCustomersChanged: () => void;
  readonly finalFocus: RefObject<HTMLElement | null>;
}

const PAD: readonly KeypadKey[] = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '.', '0', 'back'];

export function CounterPaymentModal({ show, ...rest }: CounterPaymentModalProps) {
  return show && <Taking key={rest.totals.netPrice} {...rest} />; // a new total starts the counting again
}

function Taking(props: Omit<CounterPaymentModalProps, 'show'>) {
  const { totals, customer, methods, preSelectedMethodId, counted, onComplete, onClose, onSetCustomer, onCustomersChanged } =
    props;
  const { t } = useLanguage();
  const { formatMoney, currencyPrefix, rawCurrencySetting, getMoneyDecimals } = useMoney();
  const bill = { total: totals.netPrice, decimals: getMoneyDecimals(), methods, hasCustomer: customer !== null };
  const [taking, setTaking] = useState(() => money.startTaking(bill, preSelectedMethodId, counted));
  const [choosesCustomer, setChoosesCustomer] = useState(false);
  const inside = useRef<HTMLDivElement>(null);
  const next = useRef<HTMLButtonElement>(null);

  const { method, isSplit, parts } = taking;
  const figures = money.takingFigures(taking, bill);
  const { remaining, change, takesAmount } = figures;
  const isAdding = isSplit && remaining > 0;
  const nameOf = (id: number, name: string) => paymentTypeDisplayName(t, id, name);
  const methodName = method ? nameOf(method.id, method.name) : '';
  const givesBack = isSplit && !isAdding ? inParts(parts, bill.decimals).change : change;

  // biome-ignore lint/correctness/useExhaustiveDependencies: after every action, Enter presses the main button
  useEffect(() => next.current?.focus(), [taking]);
  /** False when the bill can't be paid so yet. */
  const validateCounterPayment = (): boolean => {
    const { taking: after, choice } = money.settle(taking, bill);
    setTaking(after);
    if (choice) onComplete(choice);
    return choice !== null;
  };
  const leadOn = () => void (isAdding ? setTaking(money.addSplitLine(taking, bill)) : validateCounterPayment());
  useTakingKeys(inside, next, {
    takesAmount,
    onKey: (key) => setTaking((before) => money.pressKey(before, bill, key)),
    onScan: (before, code) => {
      setTaking(before);
      giveStrayCode(code);
    },
    taking,
    onEnter: leadOn,
    onSave: validateCounterPayment,
    onClose,
  });

  const amountDue = isAdding ? remaining : bill.total;
  const total = formatMoney(bill.total);
  const rest = formatMoney(remaining);
  return (
    <>
      <Dialog
        open
        onClose={onClose}
        className="counterPay"
        title={t('counter.paymentMethod')}
        initialFocus={next}
        finalFocus={props.finalFocus}
        footer={
          <>
            <Button kind="outline" onClick={onClose}>
              <ArrowLeft />
              {t('common.back')}
            </Button>
            <Button
              kind="next"
              size="big"
              ref={next}
              disabled={isAdding ? !figures.canAdd : !figures.isReady}
              shortcut={isAdding ? undefined : t('payment.enter')}
              onClick={leadOn}
            >
              {!isAdding && <Check />}
              <span>
                {isAdding ? (
                  t('counter.addMethodPayment', { method: methodName })
                ) : (
                  <MoneyText text={t('counter.validatePayment', { amount: total })} amount={total} />
                )}
              </span>
            </Button>
          </>
        }
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: a tap leaves the focus where Enter leads on */}
        <div className={classNames('taking', isSplit && 'inParts')} ref={inside} onMouseDown={(event) => event.preventDefault()}>
          <aside>
            {methods.map(({ id, name }) => (
              <Button key={id} on={id === method?.id} onClick={() => setTaking(money.chooseMethod(taking, bill, id))}>
                {methodPicture(id, name)}
                <span className="grow">{nameOf(id, name)}</span>
              </Button>
            ))}
            <span className="grow" />
            {!isSplit && (
              <Button onClick={() => setTaking(money.payInParts(taking))}>
                <ArrowLeftRight />
                <span className="grow">{t('counter.splitPayment')}</span>
              </Button>
            )}
          </aside>
          <div className="counted">
            <div className="readout" data-uncovered="whole">
              <div>
                <span>{t('counter.totalDue')}</span>
                <MoneyFigure amount={formatMoney(amountDue)} />
              </div>
              {takesAmount && (
                <div className="entry">
                  <span>{isSplit ? t('counter.amountSuffix', { method: methodName }) : t('counter.cashReceived')}</span>
                  <output>
                    <MoneyFigure amount={currencyPrefix() + (taking.entry || '0')} />
                    <i className="caret" />
                  </output>
                </div>
              )}
              {givesBack > 0 && (
                <div className="back">
                  <span>{t(isAdding ? 'counter.change' : 'counter.changeDue')}</span>
                  <MoneyFigure amount={formatMoney(givesBack)} />
                </div>
              )}
              {figures.isShort && (
                <p className="short">
                  <MoneyText text={t('counter.insufficient', { amount: total })} amount={total} />
                </p>
              )}
              {taking.needsCustomer && (
                <div className="wants" role="alert">
                  <TriangleAlert />
                  <span className="grow">{t('counter.customerMandatoryCredit')}.</span>
                  <Button size="form" onClick={() => setChoosesCustomer(true)}>
                    {t('counter.selectCustomer')}
                  </Button>
                </div>
              )}
            </div>
            {isSplit && (
              <ol>
                {parts.map((part, at) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
                  <li key={at}>
                    <b>{nameOf(part.paymentTypeId, part.method)}</b> — <Money amount={formatMoney(part.amount)} />
                    {part.change > 0 && (
                      <span>
                        ({t('counter.change')}: <Money amount={formatMoney(part.change)} />)
                      </span>
                    )}
                    <span className="grow" />
                    <CloseButton label="✕" onClick={() => setTaking(money.removePart(taking, at))} />
                  </li>
                ))}
                <li className={isAdding ? 'left' : 'full'}>
                  {isAdding ? (
                    <MoneyText text={t('counter.remaining', { amount: rest })} amount={rest} />
                  ) : (
                    `✓ ${t('counter.fullyPaid')}`
                  )}
                </li>
              </ol>
            )}
            {!isSplit && !takesAmount && method && (
              <p className="whole">
                {methodPicture(method.id, method.name)}
                {methodName}
              </p>
            )}
            {takesAmount && (
              <div className="amounts">
                <div className="notes">
                  {denominationsFor(rawCurrencySetting()).map((note) => (
                    <Button key={note} onClick={() => setTaking(money.takeNote(taking, note))}>
                      <Money amount={formatMoney(note)} />
                    </Button>
                  ))}
                  <Button className="exact" onClick={() => setTaking(money.takeExact(taking, bill))}>
                    {t('counter.exact')}
                  </Button>
                </div>
                <div className="digits" dir="ltr">
                  {PAD.map((key) => (
                    <Button
                      key={key}
                      aria-label={key === 'back' ? '⌫' : undefined}
                      onClick={() => setTaking(money.pressKey(taking, bill, key))}
                    >
                      {key === 'back' ? <Delete /> : key}
                    </Button>
                  ))}
                  <Button className="clear" onClick={() => setTaking(money.pressKey(taking, bill, 'clear'))}>
                    {t('counter.clear')}
                  </Button>
                </div>
              </div>
            )}
          </div>
        </div>
      </Dialog>
      <CustomerPicker
        show={choosesCustomer}
        current={customer}
        onSelect={(chosen) => {
          onSetCustomer(chosen);
          setChoosesCustomer(false);
          const after = { ...taking, needsCustomer: false };
          setTaking(
            chosen && !taking.isSplit ? money.chooseMethod(after, { ...bill, hasCustomer: true }, PAYMENT_TYPE_ID_CREDIT) : after,
          );
        }}
        onClose={() => setChoosesCustomer(false)}
        onCustomersChanged={onCustomersChanged}
        finalFocus={next}
      />
    </>
  );
}
