import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { BillBlockedDialog } from '../../payment/BillBlockedDialog.tsx';
import { CounterPaymentModal } from './CounterPaymentModal.tsx';
import { payingOf } from './paymentChoice.ts';
import type { CounterPay } from './useCounterPay.tsx';

/** The dialogs for taking the money, and for an online order that can't be billed. */
export function CounterPayDialogs({ pay }: { readonly pay: CounterPay }) {
  const { getMoneyDecimals } = useMoney();
  const { totals, payBy, customer, orderCode, setCustomer, clearOrder } = useCart();
  const { sale, view, methods, taking, closePayment, request } = pay.inside;
  const sum = { total: totals.netPrice, decimals: getMoneyDecimals(), methods };
  return (
    <>
      <CounterPaymentModal
        show={taking !== null}
        totals={totals}
        customer={customer}
        methods={methods}
        preSelectedMethodId={taking?.methodId ?? null}
        counted={payBy.length > 1 ? payingOf(payBy, sum).payments : []}
        onComplete={(choice) => {
          sale.choose(choice.payments);
          closePayment();
        }}
        onClose={closePayment}
        onSetCustomer={setCustomer}
        onCustomersChanged={request.onCustomersChanged}
        finalFocus={request.searchField}
      />
      <BillBlockedDialog
        refusal={view.blocked}
        orderNo={orderCode?.orderNo}
        onClose={sale.closeBlocked}
        onClearCart={() => {
          sale.closeBlocked();
          if (orderCode) clearOrder(orderCode);
        }}
      />
    </>
  );
}
