import { useShop } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { recalculateItem } from '../../cart/cartItem.ts';
import { DiscardQuestion } from '../DiscardQuestion.tsx';
import { SplitBillDialog } from '../split/SplitBillDialog.tsx';
import { ResumeQuestion } from './ResumeQuestion.tsx';
import { SaveOrderDialog } from './SaveOrderDialog.tsx';
import type { HeldOnScreen } from './useHeldOnScreen.tsx';

/** The dialogs for holding a bill, opening a held one, clearing it and splitting a bill. */
export function HeldDialogs({ held }: { readonly held: HeldOnScreen }) {
  const { t } = useLanguage();
  const { money } = useShop();
  const { items, orderDiscount, extraCharges, heldBill } = useCart();
  return (
    <>
      {held.dialog === 'name' && <SaveOrderDialog isUpdate={heldBill !== null} onSave={held.holdAs} onClose={held.closeDialog} />}
      {held.dialog === 'split' && (
        <SplitBillDialog
          items={items}
          orderDiscount={orderDiscount}
          extraCharges={extraCharges}
          recalc={(line) => recalculateItem(line, money.getMoneyDecimals())}
          formatCurrency={money.formatMoney}
          onSave={(moves) => held.split(moves, (num) => t('billing.splitBillTitle', { num }))}
          onClose={held.closeDialog}
        />
      )}
      <DiscardQuestion bill={held.dialog === 'discard' ? heldBill : null} onDiscard={held.discard} onClose={held.closeDialog} />
      {held.asked && <ResumeQuestion bill={held.asked.bill} onKeep={held.keepThisBill} onHoldAndOpen={held.holdAndOpen} />}
    </>
  );
}
