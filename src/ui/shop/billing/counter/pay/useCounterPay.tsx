// How the bill of the counter is paid and saved. The screen asks for it once and hands it to the parts that show it.

import { type RefObject, useMemo, useState } from 'react';
import type { PaymentType } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import type { BusinessHeader } from '../../../../../rules/shop/receipts/businessHeader.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { createSaveSale } from '../../payment/saveSale.ts';
import { type CounterSale, type CounterSaleView, createCounterSale } from './counterSale.ts';
import { type CounterMethod, counterMethodsOf } from './paymentChoice.ts';
import { usePrintLater } from './ReceiptsToPrint.tsx';
import { payPartBy } from './takeMoney.ts';

export interface CounterPayRequest {
  readonly paymentTypes: readonly PaymentType[];
  /** For the head of the receipt. */
  readonly business: BusinessHeader | null;
  /** `forCredit`: the part of the payment that he is to owe. */
  readonly onChooseCustomer: (forCredit?: number) => void;
  readonly onCustomersChanged: () => void;
  /** The bill is saved: its tab goes, or is emptied when it is the only one. True when another tab's bill shows now. */
  readonly finishActiveTab: () => boolean;
  /** Gets the focus back after a payment. */
  readonly searchField: RefObject<HTMLInputElement | null>;
}

export interface CounterPay {
  /** While it is true, nothing may change the bill, its payment or the tabs. */
  readonly isSaving: boolean;
  /** The last save was refused. */
  readonly isRefused: boolean;
  /** The money for the bill is being counted: it has to stay on the screen. */
  readonly isTaking: boolean;
  /** Chooses another payment type for one part, or for the whole bill as long as that has no parts. */
  payPartBy(methodId: number, part: number): void;
  /** F6 saves with a receipt, F7 without; must not be called for a key that repeats. */
  save(print: boolean): void;
  /** Takes the money; `methodId` is chosen in advance. */
  openPayment(methodId?: number): void;
  /** The next product was added: the change of the last bill is forgotten. */
  hideChange(): void;
  /** For the parts of this room. */
  readonly inside: PayInside;
}

export interface PayInside {
  readonly sale: CounterSale;
  readonly view: CounterSaleView;
  readonly methods: readonly CounterMethod[];
  /** Null while no money is taken; else the way to pay that was chosen in advance. */
  readonly taking: { readonly methodId: number | null } | null;
  readonly closePayment: () => void;
  readonly request: CounterPayRequest;
}

export function useCounterPay(request: CounterPayRequest): CounterPay {
  const { t } = useLanguage();
  const say = useSaid();
  const { showToast } = useToast();
  const shop = useShop();
  const cart = useCart();
  const [sale, view] = useDesk(() => {
    const { calls, stock, money, clock, timers, log } = shop;
    const decimals = () => money.getMoneyDecimals();
    const saveSale = createSaveSale({ calls, stock, decimals, now: clock.now, timers, log });
    return createCounterSale({ cart, saveSale, decimals, clock, log });
  });
  const printLater = usePrintLater();
  const { paymentTypes, business, finishActiveTab, onChooseCustomer, searchField } = request;
  const methods = useMemo(() => counterMethodsOf(paymentTypes), [paymentTypes]);
  const [taking, setTaking] = useState<PayInside['taking']>(null);

  function openPayment(methodId: number | null = null): void {
    if (!cart.view().isSaving && cart.view().items.length > 0) setTaking({ methodId });
  }

  async function save(prints: boolean): Promise<void> {
    const print = prints ? (receipt: ReceiptOrder) => printLater({ receipt, business }) : null;
    const end = await sale.saveCounterBill({ print, methods, finishActiveTab });
    if (end.kind === 'quiet') return;
    if (end.kind === 'needsPayment') return openPayment();
    if (end.kind === 'saved') {
      showToast('success', t('counter.billSaved', { number: end.receiptNumber }));
      searchField.current?.focus();
    } else {
      showToast('error', say(end.why));
      if (end.kind === 'needsCustomer') onChooseCustomer();
    }
  }

  return {
    isSaving: cart.isSaving,
    isRefused: view.problem !== null || view.blocked !== null,
    isTaking: taking !== null,
    payPartBy(methodId, part) {
      const method = methods.find(({ id }) => id === methodId);
      const { payBy, totals } = cart.view();
      if (method) sale.choose(payPartBy(method, payBy, part, totals.netPrice));
    },
    save: (print) => void save(print),
    openPayment,
    hideChange: sale.hideChange,
    inside: { sale, view, methods, taking, closePayment: () => setTaking(null), request },
  };
}
