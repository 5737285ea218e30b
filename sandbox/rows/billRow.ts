// A stored bill in the form in which the API returns it. Some names are spelled differently than in uploaded bills; tills know
// both spellings, so both are kept.

import type { BillLine, BillPayment, CloudBill, CloudBillLine } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { onlineOrderNoOf, orderSourceOf } from '../../src/rules/shop/billing/orderSource.ts';
import { numberOf, recordsOf, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Stored } from '../state/records.ts';
import { idOf, sum, textOf } from '../values.ts';

function lineRow(line: BillLine, refundedQuantity: number, soldBy: number): CloudBillLine {
  const { productUUID, refundedOrderItemUUID, listOrderItemTax, ...fields } = line;
  return {
    ...fields,
    productUUId: productUUID ?? null,
    refundedSaleItemOrderUUID: refundedOrderItemUUID ?? null,
    refundedQuantity,
    soldBy,
    listOrderItemTax: recordsOf(listOrderItemTax).map(({ taxUUID, ...tax }) => ({ ...tax, taxUUId: taxUUID ?? null })),
  };
}

/** The complete bill, or without its three lists for the rows of a short list. */
export function billRow(cloud: Cloud, bill: Stored<'bill'>, withLists = true): CloudBill {
  const { fields, businessId } = bill;
  const { customerUUID: _customer, refundedOrderUUID: _refunded, shiftUUID: _shift, ...body } = fields.body;
  const customer = cloud.tables.customer.byId(businessId, fields.customerId ?? 0);
  const sale = cloud.tables.bill.byId(businessId, fields.refundOf ?? 0);
  const diningOption = cloud.businesses
    .get(businessId)
    ?.lists.diningOption.find(({ diningOptionid }) => diningOptionid === idOf(body.diningOptionId));
  const lines = recordsOf(body.listOrderItems);
  const soldByOf = (line: BillLine) => cloud.tables.product.byUuid(businessId, textOf(line.productUUID))?.fields.soldBy ?? 0;
  const taxOf = (name: string) => roundMoney(sum(lines.map((line) => numberOf(line[name]))), 3);
  const paymentName = (payment: BillPayment) =>
    cloud.tables.paymentType.byId(businessId, idOf(payment.paymentTypeId))?.fields.name ?? '';
  const lists = withLists
    ? {
        listOrderItems: lines.map((line) => lineRow(line, fields.refundedQuantities[textOf(line.uuid)] ?? 0, soldByOf(line))),
        listOrderPayments: recordsOf(body.listOrderPayments).map((payment) => ({
          ...payment,
          name: paymentName(payment),
          paymentTypeName: paymentName(payment),
        })),
        listOrderOtherCharges: recordsOf(body.listOrderOtherCharges),
      }
    : { listOrderItems: undefined, listOrderPayments: undefined, listOrderOtherCharges: undefined };
  return {
    ...body,
    ...lists,
    uuid: bill.uuid,
    salesOrderId: bill.id,
    receiptNumber: fields.receiptNumber,
    invoiceNo: fields.invoiceNo,
    refundedInvoiceNo: sale?.fields.invoiceNo ?? null,
    refundedSaleOrderUUID: sale?.uuid ?? null,
    refundedSaleOrderId: sale?.id ?? null,
    status: fields.status,
    paymentStatus: fields.paymentStatus,
    orderedDate: utcStamp(fields.orderedAt),
    customerId: customer?.id ?? null,
    customerName: customer?.fields.displayName ?? null,
    customerMobile: customer?.fields.mobileNumber ?? null,
    customerMobileCountryCode: customer?.fields.mobileNumberCountryCode ?? null,
    customerEmail: customer?.fields.email ?? null,
    customerWhatsappOptOut: customer?.fields.whatsappOptOut ?? null,
    createdBy: cloud.users.get(fields.userId)?.userName ?? '',
    createdByUserId: fields.userId,
    employeeId: fields.userId,
    diningOption: diningOption?.name ?? null,
    orderSource: orderSourceOf(fields.body),
    onlineOrderId: fields.onlineOrderId,
    onlineOrderNo: onlineOrderNoOf(fields.body),
    totaltaxExcludedInPrice: taxOf('totaltaxExcludedInPriceValue'),
    totaltaxIncludedInPrice: taxOf('totaltaxIncludedInPriceValue'),
    loyaltyPointUsed: fields.pointsUsed,
    loyaltyPointEarned: fields.pointsEarned,
    loyaltyBalance: fields.pointsBalance,
  };
}
