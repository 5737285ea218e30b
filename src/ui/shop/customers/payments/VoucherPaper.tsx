import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import type { VoucherTexts } from './voucherTexts.ts';

export type VoucherBusiness = Pick<BusinessHeader, 'name' | 'address' | 'phone' | 'taxNumber'>;

export interface VoucherPaperProps {
  readonly business: VoucherBusiness;
  /** "GSTIN" */
  readonly taxNumberLabel: string;
  readonly texts: VoucherTexts;
}

/** Rendered into a window of its own, where no React context is available. Names and notes may run in the other direction. */
export function VoucherPaper({ business, taxNumberLabel, texts }: VoucherPaperProps) {
  const { isIn, title, number, day, amount, facts, bills, movement, words, note } = texts;
  const { name, address, phone, taxNumber } = business;
  return (
    <article className={isIn ? 'voucher' : 'voucher out'}>
      <div className="head">
        <div>
          <h1>
            <bdi>{name}</bdi>
          </h1>
          {address && (
            <p>
              <bdi>{address}</bdi>
            </p>
          )}
          {phone && <p>{phone}</p>}
          {taxNumber && (
            <p>
              {taxNumberLabel} {taxNumber}
            </p>
          )}
        </div>
        <div>
          <b>{title}</b>
          {number && <p>{number}</p>}
          <p>{day}</p>
          <span className="paid">PAID</span>
        </div>
      </div>
      <div className="sum">
        <span>{amount.label}</span>
        <b>{amount.amount}</b>
      </div>
      <dl>
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
      </dl>
      {bills.length > 0 && (
        <div>
          <h2>Settles These Orders</h2>
          {bills.map((bill) => (
            <div key={bill.name} className="pair">
              <span>
                <b>{bill.name}</b>
                <small>{bill.about}</small>
              </span>
              <span>
                {bill.amount}
                <small>{bill.state}</small>
              </span>
            </div>
          ))}
        </div>
      )}
      <div className="movement">
        <h2>Balance Movement</h2>
        {movement.map((line) => (
          <div key={line.label} className="pair">
            <span>{line.label}</span>
            <span className={line.look}>{line.amount}</span>
          </div>
        ))}
      </div>
      {(words || note) && (
        <div>
          {words && <i>{words}</i>}
          {note && <p>{note}</p>}
        </div>
      )}
    </article>
  );
}
