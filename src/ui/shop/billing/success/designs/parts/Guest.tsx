import type { ReactNode } from 'react';
import type { ReceiptCustomer } from '../../../../../../rules/shop/receipts/receiptOrder.ts';
import { nameInitials } from '../../../../../base/nameInitials.ts';
import { Avatar } from '../../../../../kit/data/Avatar.tsx';
import { avatarColourOf } from '../../../../customers/avatarColour.ts';

export interface GuestProps {
  readonly customer: ReceiptCustomer;
  /** His points. */
  readonly children?: ReactNode;
}

export function Guest({ customer: { name, phone }, children }: GuestProps) {
  return (
    <div className="guest">
      <Avatar letters={nameInitials(name)} colour={avatarColourOf(name)} />
      <div>
        <b>{name}</b>
        {phone !== '' && (
          <small>
            <span className="num">{phone}</span>
          </small>
        )}
      </div>
      {children && <span className="points">{children}</span>}
    </div>
  );
}
