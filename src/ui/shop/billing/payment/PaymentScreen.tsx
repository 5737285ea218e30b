// How the bill is paid. The money is worked out in `tenderPad` and `tenderFigures`, the sale made by `saleDesk`; this shows it all.

import { ArrowLeft, ArrowRight, Check, ChevronDown, Grid3x3, Pencil } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { remainingForLine } from '../../../../rules/shop/billing/payment/tender.ts';
import type { SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { classNames } from '../../../kit/base/classNames.ts';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { useStepBack } from '../../../kit/base/useStepBack.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { TextInput } from '../../../kit/fields/TextInput.tsx';
import { OverlayLoader } from '../../../kit/over/OverlayLoader.tsx';
import { withOneSuffix } from '../../../locales/fillText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { OnlineOrderDock } from '../../online/watcher/OnlineOrderDock.tsx';
import { BillCustomerPicker } from '../dialogs/BillCustomerPicker.tsx';
import { useStrayGoods } from '../scan/useStrayGoods.tsx';
import { BillBlockedDialog } from './BillBlockedDialog.tsx';
import { CashDenominations } from './CashDenominations.tsx';
import { CustomerBadge } from './CustomerBadge.tsx';
import { PaymentLamp } from './PaymentLamp.tsx';
import { PaymentLinesPanel } from './PaymentLinesPanel.tsx';
import { PaymentMethodList } from './PaymentMethodList.tsx';
import { PaymentNumpad } from './PaymentNumpad.tsx';
import { PaymentOrderSummary } from './PaymentOrderSummary.tsx';
import { PaymentReadout } from './PaymentReadout.tsx';
import { litMethodOf } from './tenderPad.ts';
import { usePayment } from './usePayment.tsx';
import { usePaymentKeys } from './usePaymentKeys.tsx';
import './payment.css';

export interface PaymentScreenProps {
  readonly onComplete: (order: SoldOrder) => void;
  readonly onCancel: () => void;
}

export function PaymentScreen({ onComplete, onCancel }: PaymentScreenProps) {
  const { t } = useLanguage();
  const money = useMoney();
  const payment = usePayment(onComplete);
  const { cart, methods, tender, figures, total, creating } = payment;
  const { items, totals, customer, diningOption, orderCode, orderNote } = cart;
  const [showsSummary, setShowsSummary] = useState(false);
  const [showsKeypad, setShowsKeypad] = useState(false);
  const [choosesCustomer, setChoosesCustomer] = useState(false);
  const screen = useRef<HTMLElement>(null);
  const validateButton = useRef<HTMLButtonElement>(null);
  const customerButton = useRef<HTMLButtonElement>(null);
  const isSlow = useAfter(creating);

  const litMethod = litMethodOf(tender);
  const isEmpty = items.length === 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: after a sale, the next screen opens by itself
  useEffect(() => {
    if (isEmpty && !creating) onCancel();
  }, [isEmpty]);

  const leave = () => creating || onCancel(); // while a bill is being saved, the next screen opens by itself
  useStepBack(screen, () => (showsSummary ? setShowsSummary(false) : leave()));
  /**
   * Focuses the Validate button, so that Enter makes the sale as soon as the bill is paid. If a digit's button kept the focus, Enter would type that
   * digit once more.
   */
  const leadOn = () => {
    flushSync(() => {}); // draws the button as enabled first
    validateButton.current?.focus();
  };
  const selectMethod = (id: number) => {
    payment.selectMethod(id);
    leadOn();
  };
  useStrayGoods({ lists: payment.lists, wait: null });
  usePaymentKeys(screen, {
    methods,
    tender,
    onMethod: (id, isWriting) => (isWriting ? payment.selectMethod(id) : selectMethod(id)),
    onKey: (key) => {
      payment.pressKey(key);
      leadOn();
    },
    onScan: payment.putBack,
  });

  const itemsCount = t(withOneSuffix('payment.itemsCount', items.length), { count: items.length });
  const amount = money.formatMoney(total);
  const isAllTaken = figures.remaining === 0 && tender.lines.every(({ methodId }) => methodId !== null);
  return (
    <main className={classNames('tender', showsKeypad && 'typing')} ref={screen}>
      <header className="bar">
        <Button kind="outline" size="form" onClick={leave}>
          <ArrowLeft />
          {t('common.back')}
        </Button>
        <h1>{t('payment.payment')}</h1>
        <Button
          kind="outline"
          size="form"
          className="sums-btn"
          title={t('payment.orderSummary')}
          aria-expanded={showsSummary}
          onClick={() => setShowsSummary(!showsSummary)}
        >
          <span className="count-of">{itemsCount}</span>
          <b>
            <Money amount={amount} />
          </b>
          <ChevronDown />
        </Button>
        <OnlineOrderDock screen={ScreenId.PAYMENT} />
        <span className="grow" />
        <CustomerBadge
          customer={customer}
          isUnchecked={payment.isCustomerUnchecked}
          points={payment.points}
          offersPoints={payment.offersPoints}
          onOpen={() => setChoosesCustomer(true)}
          openButton={customerButton}
          onRedeem={() => {
            payment.redeemLoyalty();
            leadOn();
          }}
        />
      </header>

      {showsSummary && (
        <button type="button" className="veil" aria-label={t('common.close')} onClick={() => setShowsSummary(false)} />
      )}
      <aside className={classNames('column', showsSummary && 'open')} aria-label={t('payment.orderSummary')}>
        <PaymentOrderSummary items={items} totals={totals} diningOption={diningOption} />
      </aside>

      <section className="desk">
        <PaymentReadout
          lamp={<PaymentLamp tender={tender} figures={figures} problem={payment.problem} onUndo={payment.undoRemoved} />}
          total={total}
          entry={tender.entry}
          changeDue={figures.changeDue}
          isAllTaken={isAllTaken}
          onSplit={() => {
            setShowsKeypad(true);
            payment.splitByHand();
          }}
          onSplitEqually={payment.splitEqually}
          onRestInCash={() => {
            payment.payRestInCash();
            leadOn();
          }}
        />
        {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only where the focus goes after a tap */}
        <div className="buttons" onMouseDown={(event) => event.preventDefault()} onClick={({ detail }) => detail > 0 && leadOn()}>
          <CashDenominations
            onSelect={payment.selectNote}
            exactAmount={remainingForLine(tender.lines, tender.active, total, payment.decimals)}
            selected={tender.note}
          />
          <PaymentMethodList options={methods} selected={litMethod} onSelect={selectMethod} big autoFocus />
          <PaymentNumpad onKey={payment.pressKey} />
        </div>
        <div className="noteline">
          <Button className="pad-btn" aria-expanded={showsKeypad} onClick={() => setShowsKeypad(!showsKeypad)}>
            <Grid3x3 />
            {t(showsKeypad ? 'payment.hideKeypad' : 'payment.showKeypad')}
          </Button>
          <TextInput
            className="note"
            size="till"
            before={<Pencil />}
            value={orderNote}
            onChange={cart.setOrderNote}
            placeholder={t('payment.orderNotePlaceholder')}
            aria-label={t('payment.orderNotePlaceholder')}
          />
        </div>
      </section>

      <aside className="column paid" aria-label={t('payment.paymentLines')}>
        <PaymentLinesPanel
          methods={methods}
          selectedMethod={litMethod}
          lines={tender.lines}
          activeLine={tender.active}
          figures={figures}
          customer={customer}
          needsCustomer={payment.needsCustomer}
          problem={payment.figuresProblem}
          onMethod={selectMethod}
          onLine={payment.selectLine}
          onRemove={payment.removeLine}
        />
      </aside>

      <footer className="go">
        <Button kind="outline" onClick={leave}>
          {t('common.cancel')}
        </Button>
        <span className="grow" />
        <Button
          kind="next"
          className="pay"
          ref={validateButton}
          disabled={!figures.canValidatePayment}
          busy={creating}
          busyText={t('payment.creatingOrder')}
          onClick={payment.validate}
        >
          {figures.canValidatePayment ? (
            <>
              <Check />
              <span>{t('payment.validatePayment')}</span>
              <Money amount={amount} />
              <ArrowRight />
              <span>{t('payment.completeSale')}</span>
            </>
          ) : (
            t('payment.validatePayment')
          )}
        </Button>
      </footer>

      <BillBlockedDialog
        refusal={payment.blocked}
        orderNo={orderCode?.orderNo}
        onClose={payment.closeBlocked}
        onClearCart={() => {
          payment.closeBlocked();
          if (orderCode) cart.clearOrder(orderCode);
          onCancel();
        }}
      />
      <BillCustomerPicker
        show={choosesCustomer}
        onSelect={payment.setCustomer}
        onClose={() => setChoosesCustomer(false)}
        finalFocus={customerButton}
      />
      <OverlayLoader show={isSlow} text={t('payment.creatingOrder')} />
    </main>
  );
}
