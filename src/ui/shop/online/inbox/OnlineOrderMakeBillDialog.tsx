import { useState } from 'react';
import { customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import { useSaid } from '../../../base/useSaid.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { Dialog } from '../../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { SkeletonBlock } from '../../../kit/skeletons/SkeletonBlock.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { canSaveOrderCustomer } from '../orderCustomer.ts';
import type { BillAtHand, CustomerChoice } from './makeBillDesk.ts';
import type { OrderCustomerMatch } from './orderCustomerMatch.ts';

export interface OnlineOrderMakeBillDialogProps {
  readonly bill: BillAtHand;
  readonly maySaveCustomer: boolean;
  readonly onConfirm: (choice: CustomerChoice) => void;
  readonly onClose: () => void;
}

/** Shown before an order becomes a bill: offers to use the known customer, or to save a new one. */
export function OnlineOrderMakeBillDialog({ bill, maySaveCustomer, onConfirm, onClose }: OnlineOrderMakeBillDialogProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { customer, isOpening, problem } = bill;
  const [ticked, setTicked] = useState<boolean | null>(null); // null until the cashier has changed it himself
  const maySave = maySaveCustomer && customer?.isOnHisWay === false;
  const offered = customer !== null && (customer.match !== null || (maySave && canSaveOrderCustomer(customer)));
  const isTicked = ticked ?? offered;
  const choice = { useMatch: Boolean(customer?.match) && isTicked, saveNew: maySave && !customer?.match && isTicked };
  return (
    <Dialog
      open
      onClose={onClose}
      onSubmit={() => customer && onConfirm(choice)}
      busy={isOpening}
      title={onlineOrdersText(t, 'makeBillTitle', { orderNo: bill.order.orderNo ?? '' })}
      footer={
        <>
          <Button kind="outline" disabled={isOpening} onClick={onClose}>
            {onlineOrdersText(t, 'back')}
          </Button>
          <Button
            type="submit"
            kind="next"
            busy={isOpening || customer === null} // not disabled, because it has the focus
            busyText={onlineOrdersText(t, isOpening ? 'openingBill' : 'makeBill')}
          >
            {onlineOrdersText(t, 'makeBill')}
          </Button>
        </>
      }
    >
      <div className="orderCustomer">
        <h3>{onlineOrdersText(t, 'detailCustomer')}</h3>
        {customer === null ? (
          <SkeletonBlock width="60%" height={24} />
        ) : (
          <CustomerOfOrder customer={customer} maySave={maySaveCustomer} ticked={isTicked} onTick={setTicked} />
        )}
      </div>
      {problem && <ErrorAlert>{say(problem)}</ErrorAlert>}
    </Dialog>
  );
}

interface CustomerOfOrderProps {
  readonly customer: OrderCustomerMatch;
  readonly maySave: boolean;
  readonly ticked: boolean;
  readonly onTick: (ticked: boolean) => void;
}

function CustomerOfOrder({ customer, maySave, ticked, onTick }: CustomerOfOrderProps) {
  const { match, isOnHisWay, name, phoneLocal, phoneCc } = customer;
  const { t } = useLanguage();
  const phone = customerPhoneOf(match ?? { mobileNumberCountryCode: phoneCc, mobileNumber: phoneLocal });
  if (!match && (name === '' || phoneLocal === '')) return <p>{onlineOrdersText(t, 'customerNone')}</p>;
  if (isOnHisWay) {
    return (
      <p>
        <bdi>{name}</bdi> <span className="num">{phone}</span>
      </p>
    );
  }
  if (!match && !maySave) return <p>{onlineOrdersText(t, 'customerNoSavePermission')}</p>;
  return (
    <Checkbox checked={ticked} onChange={onTick} help={<span className="num">{phone}</span>}>
      {match
        ? onlineOrdersText(t, 'customerMatch', { name: match.displayName })
        : onlineOrdersText(t, 'customerSaveNew', { name })}
    </Checkbox>
  );
}
