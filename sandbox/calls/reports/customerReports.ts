// What customers owe, what they have paid, and all movements of their accounts. Every report reads the entries of the accounts,
// so that a payment has the same amount in each of them.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { onlineOrderNoOf, orderSourceOf, sourceFilterOf } from '../../../src/rules/shop/billing/orderSource.ts';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type Business, type LedgerEntry, type Stored, Way } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { owedByAll } from '../../trade/customers.ts';
import { idOf, sum, textOf } from '../../values.ts';
import type { Endpoint } from '../endpoint.ts';
import { billReports } from './billReports.ts';

/** "given": sold on credit, or entered by hand; "returned": refunded from a bill that was sold on credit. */
type Kind = 'given' | 'paid' | 'returned';

interface Movement {
  readonly id: number;
  readonly fields: LedgerEntry;
  readonly kind: Kind;
  /** The shop's business day on which it counts. */
  readonly day: string;
  /** The customer's debt after this movement; a negative amount is an advance that the shop holds. */
  readonly owes: number;
}

const kindOf = ({ type, billId }: LedgerEntry): Kind => {
  if (type === Way.Out) return 'given';
  return billId === null ? 'paid' : 'returned';
};

/** The movements of all accounts, oldest first. */
function movementsOf(cloud: Cloud, business: Business): readonly Movement[] {
  const dayOf = dayFormatter(business.timeZone);
  const owed = new Map<number, number>();
  return cloud.tables.ledger
    .all(business.businessId)
    .map(({ id, fields }) => ({ id, fields, kind: kindOf(fields), day: fields.paymentDate ?? dayOf(fields.madeAt) }))
    .sort((a, b) => a.day.localeCompare(b.day) || a.fields.madeAt - b.fields.madeAt || a.id - b.id)
    .map((movement) => {
      const { customerId, amount } = movement.fields;
      const change = movement.kind === 'given' ? amount : -amount;
      const owes = roundMoney((owed.get(customerId) ?? 0) + change, decimalsOf(business));
      owed.set(customerId, owes);
      return { ...movement, owes };
    });
}

/** The movements in the report's time span, of one customer if the report names one. */
function askedFor(movements: readonly Movement[], { fromDate, toDate, customerId }: JsonRecord): readonly Movement[] {
  const [from, to, customer] = [textOf(fromDate), textOf(toDate), idOf(customerId)];
  return movements.filter(
    ({ day, fields }) => day >= from && (to === '' || day <= to) && (customer === 0 || fields.customerId === customer),
  );
}

export function customerReportCalls(cloud: Cloud): Endpoint[] {
  const report = billReports(cloud);
  const { customer: customers, bill: bills } = cloud.tables;

  const nameOf = ({ businessId }: Business, id: number) => customers.byId(businessId, id)?.fields.displayName ?? null;
  const totalOf = (business: Business, movements: readonly Movement[], kind: Kind) =>
    roundMoney(sum(movements.filter((one) => one.kind === kind).map(({ fields }) => fields.amount)), decimalsOf(business));

  const outstanding = report('OutstandingCreditSummary', ['customerName'], (business, _, { body }) => {
    const isChange = textOf(body.fromDate) !== '' && textOf(body.toDate) !== '';
    const asked = isChange ? body : { customerId: body.customerId }; // without both days, the report shows all that is owed now
    const byCustomer = Map.groupBy(askedFor(movementsOf(cloud, business), asked), ({ fields }) => fields.customerId);
    const rows = [...byCustomer]
      .map(([id, of]) => {
        const [totalCredit, totalPaid, totalReturned] = [
          totalOf(business, of, 'given'),
          totalOf(business, of, 'paid'),
          totalOf(business, of, 'returned'),
        ];
        return {
          customerName: nameOf(business, id),
          totalCredit,
          totalPaid,
          totalReturned,
          outstandingBalance: roundMoney(totalCredit - totalPaid - totalReturned, decimalsOf(business)),
          lastPaymentDate: of.findLast(({ kind }) => kind === 'paid')?.day ?? null,
        };
      })
      .filter(({ outstandingBalance }) => isChange || idOf(body.customerId) !== 0 || outstandingBalance > 0)
      .sort((a, b) => b.outstandingBalance - a.outstandingBalance);
    return { rows, total: {} };
  });

  const collection = report('CreditCollection', ['collectionDate'], (business, _, { body }) => {
    const rounded = (value: number) => roundMoney(value, decimalsOf(business));
    const paid = askedFor(movementsOf(cloud, business), body).filter(({ kind }) => kind === 'paid');
    const [collected, owed] = [totalOf(business, paid, 'paid'), rounded(owedByAll(cloud, business.businessId))];
    const toCollect = collected + owed;
    return {
      rows: [...Map.groupBy(paid, ({ day }) => day)].map(([collectionDate, of]) => {
        const totalCollections = totalOf(business, of, 'paid');
        return {
          collectionDate,
          totalCollections,
          numberOfPayments: of.length,
          averagePaymentAmount: rounded(totalCollections / of.length),
        };
      }),
      total: {},
      beside: {
        summary: {
          totalCollected: collected,
          totalOutstanding: owed,
          collectionRatePercent: toCollect === 0 ? 0 : roundMoney((collected * 100) / toCollect, 2),
        },
      },
    };
  });

  const settlements = report('SettlementHistory', ['customerName', 'paymentDate'], (business, _, { body }) => ({
    rows: askedFor(movementsOf(cloud, business), body)
      .filter(({ kind }) => kind === 'paid')
      .reverse()
      .map(({ fields, day }) => {
        const settled = fields.settlements.map(({ billId, amount }) => {
          const bill = bills.byId(business.businessId, billId);
          return { invoiceNo: bill?.fields.invoiceNo ?? null, receiptNumber: bill?.fields.receiptNumber ?? null, amount };
        });
        return {
          customerName: nameOf(business, fields.customerId),
          paymentDate: day,
          paymentComment: fields.comment,
          invoiceNo: settled.flatMap(({ invoiceNo }) => invoiceNo ?? []).join(', '),
          totalPaymentAmount: fields.amount,
          settlements: settled,
        };
      }),
    total: {},
  }));

  const reasonOf = ({ comment }: LedgerEntry, kind: Kind, bill: Stored<'bill'> | undefined) => {
    if (!bill) return comment;
    return `${kind === 'returned' ? 'Refund' : 'Bill'} #${bill.fields.receiptNumber}`;
  };

  const history = report('CustomerLedgerHistory', ['customerName', 'date'], (business, _, { body }) => {
    const source = sourceFilterOf(body);
    const rows = askedFor(movementsOf(cloud, business), body)
      .map(({ fields, kind, day, owes }) => {
        const bill = bills.byId(business.businessId, fields.billId ?? 0);
        const orderSource = bill ? orderSourceOf(bill.fields.body) : null;
        return {
          date: day,
          customerName: nameOf(business, fields.customerId),
          reason: reasonOf(fields, kind, bill),
          invoiceNo: bill?.fields.invoiceNo ?? null,
          orderSource,
          onlineOrderNo: bill ? onlineOrderNoOf(bill.fields.body) : null,
          credit: kind === 'given' ? fields.amount : 0,
          debit: kind === 'given' ? 0 : fields.amount,
          runningBalance: owes,
          customerId: fields.customerId,
        };
      })
      .filter(({ orderSource }) => source === null || orderSource === source)
      .reverse();
    return { rows, total: {} };
  });

  return [...outstanding, ...collection, ...settlements, ...history];
}
