import { useCart } from '../../cart/CartProvider.tsx';
import { BillBlockedDialog } from '../../payment/BillBlockedDialog.tsx';
import { CounterPaymentModal } from './CounterPaymentModal.tsx';
import type { CounterPay } from './useCounterPay.tsx';

/** What opens over the screen. */
export function CounterPayDialogs({ pay }: { readonly pay: CounterPay }) {
  const { totals, customer, orderCode, setCustomer } = useCart();
  const { sale, view, methods, taking, closePayment, request } = pay.inside;
  return (
    <>
      <CounterPaymentModal
        show={taking !== null}
        totals={totals}
        customer={customer}
        methods={methods}
        preSelectedMethodId={taking?.methodId ?? null}
        onComplete={(choice) => {
          sale.choose(choice);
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
          request.onClearBill();
        }}
      />
    </>
  );
}
