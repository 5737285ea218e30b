// The bill of a selling screen with all its dialogs, in a sample shop: ?section=bill&lang=ta&currency=KWD. It uses the program's real
// texts, in every language. `lines=300` sets the length of the bill, `rights=none` takes all rights from the cashier.

import { useState } from 'react';
import { useMoney, useShop } from '../../base/ShopProvider.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { PayButton } from '../../kit/sell/PayButton.tsx';
import { useCart } from '../../shop/billing/cart/CartProvider.tsx';
import { guardCart } from '../../shop/billing/cart/guardedCart.ts';
import { ChargesOfBill } from '../../shop/billing/dialogs/ChargesOfBill.tsx';
import { selectedModifiersList } from '../../shop/billing/dialogs/chosenModifiers.ts';
import { DiscountOfBill } from '../../shop/billing/dialogs/DiscountOfBill.tsx';
import { LineEditorModal } from '../../shop/billing/dialogs/LineEditorModal.tsx';
import { ModifiersDialog } from '../../shop/billing/dialogs/ModifiersDialog.tsx';
import { UndoRemoveToast } from '../../shop/billing/dialogs/UndoRemoveToast.tsx';
import { WeightEntryDialog } from '../../shop/billing/dialogs/WeightEntryDialog.tsx';
import { CartHeader } from '../../shop/billing/grid/cartPane/CartHeader.tsx';
import { CartList } from '../../shop/billing/grid/cartPane/CartList.tsx';
import { CartTotalsPanel } from '../../shop/billing/grid/cartPane/CartTotalsPanel.tsx';
import { BANANAS, CHARGES, COFFEE, DISCOUNTS, MODIFIERS, TAXES } from './goods.ts';

type Asked = 'weight' | 'modifiers' | 'discount' | 'charges' | { readonly line: number } | null;

const ALL_SHOWN = {};
const DENSITIES = ['detailed', 'comfort', 'compact'] as const;

export interface BillPageProps {
  readonly hasRights: boolean;
  readonly density: string | null;
}

export function BillPage({ hasRights, density }: BillPageProps) {
  const cart = useCart();
  const money = useMoney();
  const { log } = useShop();
  const [asked, setAsked] = useState<Asked>(null);
  const rights = { canRemoveLine: hasRights, canDiscount: hasRights, canEditPrice: hasRights };
  const guarded = guardCart(cart, rights, (code) => log('denied', { code }));
  const { items, totals, orderDiscount, extraCharges } = cart;
  const close = () => setAsked(null);
  const line = typeof asked === 'object' && asked ? items.find(({ id }) => id === asked.line) : undefined;
  return (
    <main className="bill-page">
      <nav aria-label="Dialogs" lang="en" dir="ltr">
        <h1>Bill</h1>
        <Button onClick={() => cart.addProduct(COFFEE)}>Add coffee</Button>
        <Button onClick={() => setAsked('weight')}>Weigh bananas</Button>
        <Button onClick={() => setAsked('modifiers')}>Coffee with extras</Button>
      </nav>
      <aside className="cart" aria-label="Cart">
        <CartHeader
          onClearCart={hasRights ? () => guarded.clearCartByUser() : undefined}
          onHoldOrder={() => {}}
          onViewHeld={() => {}}
          onSelectCustomer={() => {}}
          heldCount={2}
          itemCount={totals.totalQuantity}
          customer={{}}
        />
        <CartList
          items={items}
          selectedLineId={cart.selectedLineId}
          onSelectLine={(id) => {
            cart.selectLine(id);
            setAsked({ line: id });
          }}
          onRemoveItem={hasRights ? guarded.removeItem : undefined}
          displaySettings={ALL_SHOWN}
          gstLines={totals.gstLines}
          density={DENSITIES.find((name) => name === density)}
        />
        <div className="marks" lang="en" dir="ltr">
          <Button kind="outline" onClick={() => setAsked('discount')}>
            + Discount
          </Button>
          <Button kind="outline" onClick={() => setAsked('charges')}>
            + Charges
          </Button>
        </div>
        <CartTotalsPanel totals={totals} orderDiscount={orderDiscount} extraCharges={extraCharges}>
          <PayButton text="Payment" amount={money.formatMoney(totals.netPrice)} shortcut="F7" />
        </CartTotalsPanel>
      </aside>
      <UndoRemoveToast />
      <WeightEntryDialog
        product={asked === 'weight' ? BANANAS : null}
        onConfirm={(quantity) => cart.addProduct(BANANAS, [], quantity) && close()}
        onClose={close}
      />
      {asked === 'modifiers' && (
        <ModifiersDialog
          product={{ name: 'Filter coffee', salesPrice: 40 }}
          modifiers={MODIFIERS}
          onConfirm={(selection) => {
            cart.addProduct(COFFEE, selectedModifiersList(selection));
            close();
          }}
          onClose={close}
        />
      )}
      {asked === 'discount' && <DiscountOfBill bill={guarded} onClose={close} />}
      {asked === 'charges' && <ChargesOfBill bill={guarded} canRemove={hasRights} charges={CHARGES} onClose={close} />}
      <LineEditorModal
        show={line !== undefined}
        item={line}
        allModifiers={line?.soldBy === 1 ? [] : MODIFIERS}
        allDiscounts={DISCOUNTS}
        allTaxes={TAXES}
        onUpdateBulk={guarded.updateItemBulk}
        onClose={close}
        canDiscount={hasRights}
        canRemoveLine={hasRights}
      />
    </main>
  );
}
