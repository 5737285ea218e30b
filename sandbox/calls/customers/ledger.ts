// Customers' credit accounts: payments in and out, and the bills that are still owed.

import type { LedgerRecord, Settlement } from '../../../src/contracts/records.ts';
import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { isUuid, numberOf, recordsOf, utcMsOf, utcStamp } from '../../../src/rules/values.ts';
import { pdfOf } from '../../pdf.ts';
import { ledgerRow } from '../../rows/customerRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type LedgerEntry, type Stored, Way } from '../../state/records.ts';
import { decimalsOf, pendingOf } from '../../trade/bills.ts';
import { dropEntry, settlementProblem, takeEntry } from '../../trade/ledger.ts';
import { idOf, textOf, textOrNull } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, notFound, refuse, success } from '../replies.ts';
import { badUuid } from '../uploads.ts';

const MAX_SETTLEMENTS = 50;
const VIEW = ['ACCESS_CUSTOMER_LEDGER_VIEW', 'ACCESS_CUSTOMER_VIEW', 'ACCESS_POS'] as const;

export function ledgerCalls(cloud: Cloud): Endpoint[] {
  const reply = (entry: Stored<'ledger'>): Reply => {
    const settlements = entry.fields.settlements.flatMap(({ billId }) => {
      const bill = cloud.tables.bill.byId(entry.businessId, billId);
      return bill ? { orderUUId: bill.uuid, invoiceNo: bill.fields.invoiceNo } : [];
    });
    return success({ details: { id: entry.id, settlements } });
  };

  /** An entry that was created by a bill can only be changed with that bill. */
  const ownedRefusal = (entry: Stored<'ledger'>): Reply | null => {
    if (entry.fields.billId === null) return null;
    return refuse(`This entry belongs to bill #${entry.fields.comment} and can't be changed here.`);
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Ledger/Create',
      entity: 'ledger',
      run({ business, user, author, body, at }: Call<LedgerRecord>) {
        const { businessId } = business;
        const uuid = textOf(body.uuid);
        if (!isUuid(uuid)) return badUuid();
        const stored = cloud.tables.ledger.byUuid(businessId, uuid);
        if (stored) return reply(stored);
        if (cloud.tables.ledger.idOfUuid(businessId, uuid) !== undefined) return refuse('This entry was already deleted.');
        const amount = roundMoney(body.amount, decimalsOf(business));
        if (amount <= 0) return fieldRefusal('amount', 'Amount must be greater than zero');
        const customer = cloud.tables.customer.byUuid(businessId, textOf(body.customerUUId));
        if (!customer) return notFound();
        const lines = recordsOf(body.settlements);
        if (lines.length > MAX_SETTLEMENTS) {
          return fieldRefusal('settlements', `One payment can settle at most ${MAX_SETTLEMENTS} bills`);
        }
        const settlements = lines.map((line: Settlement) => ({
          billId: cloud.tables.bill.byUuid(businessId, textOf(line.orderUUId))?.id ?? 0,
          amount: roundMoney(line.amount, decimalsOf(business)),
        }));
        const problem = settlementProblem(cloud, businessId, amount, customer.id, settlements);
        if (problem !== null) return refuse(problem);
        const fields: LedgerEntry = {
          customerId: customer.id,
          type: numberOf(body.type) === Way.In ? Way.In : Way.Out,
          amount,
          comment: textOf(body.comment),
          paymentTypeId: idOf(body.paymentTypeId) || null,
          paymentDate: textOrNull(body.paymentDate),
          userId: user.userId,
          madeAt: utcMsOf(body.updatedDate) || at,
          billId: null,
          settlements,
        };
        return reply(takeEntry(cloud, business, author, uuid, fields));
      },
    },
    {
      method: 'PUT',
      pattern: '/v3/Ledger/Update',
      entity: 'ledger',
      run({ business, author, body }: Call<LedgerRecord>) {
        const entry = cloud.tables.ledger.byId(business.businessId, idOf(body.serverId));
        if (!entry) return notFound();
        const refused = ownedRefusal(entry);
        if (refused) return refused;
        cloud.tables.ledger.change(entry, { comment: textOf(body.comment) }, author);
        return success({ details: { id: entry.id } });
      },
    },
    {
      method: 'DELETE',
      pattern: '/v3/Ledger/Delete',
      entity: 'ledger',
      run({ business, author, body }: Call<LedgerRecord>) {
        const id = idOf(body.serverId);
        const entry = cloud.tables.ledger.byId(business.businessId, id);
        if (!entry) return cloud.tables.ledger.isDeleted(business.businessId, id) ? success({ details: { id } }) : notFound();
        const refused = ownedRefusal(entry);
        if (refused) return refused;
        dropEntry(cloud, business, author, entry);
        return success({ details: { id } });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Ledger/customer/:customerId/',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const entries = cloud.tables.ledger
          .where(businessId, 'customerId', idOf(params.customerId))
          .sort((a, b) => b.fields.madeAt - a.fields.madeAt || b.id - a.id);
        return success({ data: entries.map((entry) => ledgerRow(cloud, entry)) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Ledger/customer/:customerId/:exportType/download',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const customer = cloud.tables.customer.byId(businessId, idOf(params.customerId));
        if (!customer) return notFound();
        const file = pdfOf(`Statement of ${customer.fields.displayName}`);
        return success({
          content: Buffer.from(file).toString('base64'),
          contentType: 'application/pdf',
          fileName: `Statement-${customer.id}.pdf`,
        });
      },
    },
    {
      method: 'GET',
      pattern: '/v1/Ledger/customer/:customerId/pending-payments',
      needs: VIEW,
      run({ business: { businessId }, params }) {
        const owed = cloud.tables.bill
          .where(businessId, 'customerId', idOf(params.customerId))
          .filter(({ fields }) => fields.status === STATUS_SALE && pendingOf(fields) > 0);
        return success({
          data: owed.map(({ id, uuid, fields }) => ({
            uuid,
            orderUUId: uuid,
            salesOrderId: id,
            receiptNumber: fields.receiptNumber,
            orderedDate: utcStamp(fields.orderedAt),
            netPrice: numberOf(fields.body.netPrice),
            pendingAmount: pendingOf(fields),
          })),
        });
      },
    },
  ];
}
