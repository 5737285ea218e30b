import type { RefObject } from 'react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { useGuardedCartActions } from '../cart/useGuardedCart.tsx';
import { BillCustomerPicker } from '../dialogs/BillCustomerPicker.tsx';
import { ChargesOfBill } from '../dialogs/ChargesOfBill.tsx';
import { DiscountOfBill } from '../dialogs/DiscountOfBill.tsx';
import { LineEditorModal } from '../dialogs/LineEditorModal.tsx';
import { productModifierGroups } from '../dialogs/modifierGroups.ts';
import { ProductQuestionDialog } from '../entry/ProductQuestionDialog.tsx';
import type { ShopData } from '../shopData/shopData.ts';
import { discountsToChoose } from '../shopData/shopDiscounts.ts';
import type { ShopLists } from '../shopData/shopLists.ts';
import type { Asked, BillingDesk } from './billingDesk.ts';
import { ShortcutsDialog } from './ShortcutsDialog.tsx';

export interface BillingDialogsProps {
  readonly desk: BillingDesk;
  readonly asked: Asked | null;
  readonly bill: ReturnType<typeof useGuardedCartActions>;
  readonly lists: ShopLists;
  readonly onCustomersChanged: ShopData['reloadCustomers'];
  /** The button that opens the choice of the customer. */
  readonly customerButton: RefObject<HTMLElement | null>;
}

/** The dialog of the question that is open. */
export function BillingDialogs(props: BillingDialogsProps) {
  const { desk, asked, lists, onCustomersChanged, customerButton } = props;
  return (
    <>
      <BillCustomerPicker
        show={asked?.kind === 'customer'}
        customers={lists.customers}
        onClose={desk.answered}
        onCustomersChanged={onCustomersChanged}
        finalFocus={customerButton}
      />
      {asked && <AskedDialog {...props} asked={asked} />}
    </>
  );
}

function AskedDialog({ desk, asked, bill, lists }: BillingDialogsProps & { readonly asked: Asked }) {
  const { t } = useLanguage();
  const { items } = useCart();
  const { canDiscount, canRemoveLine } = bill.rights;
  const close = desk.answered;
  const line = asked.kind === 'line' ? items.find(({ id }) => id === asked.id) : undefined;
  const sold = line && lists.products.find(({ serverId }) => Number(serverId) === line.productId);
  return (
    <>
      <LineEditorModal
        show={line !== undefined}
        item={line}
        allModifiers={sold ? productModifierGroups(sold, lists.modifiers) : []}
        allDiscounts={discountsToChoose(lists.discounts, line?.discountUUID ?? null)}
        allTaxes={lists.taxes}
        onUpdateBulk={bill.updateItemBulk}
        onClose={close}
        canDiscount={canDiscount}
        canRemoveLine={canRemoveLine}
      />
      {(asked.kind === 'weight' || asked.kind === 'modifiers') && (
        <ProductQuestionDialog question={asked} desk={desk} onClose={close} />
      )}
      {asked.kind === 'discount' && <DiscountOfBill bill={bill} onClose={close} />}
      {asked.kind === 'charges' && (
        <ChargesOfBill bill={bill} canRemove={canRemoveLine} charges={lists.charges} onClose={close} />
      )}
      {asked.kind === 'shortcuts' && <ShortcutsDialog onClose={close} />}
      {asked.kind === 'finishFirst' && (
        <Dialog
          open
          width="small"
          title={t('billing.billingInProgress')}
          onClose={close}
          footer={
            <Button kind="next" onClick={close}>
              {t('billing.okGotIt')}
            </Button>
          }
        >
          <p className="say">{t('billing.navItemsInCart')}</p>
        </Dialog>
      )}
    </>
  );
}
