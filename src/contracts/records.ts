// The shop's records and the names of their fields. Values come from pages, from the cloud and from older versions, so they
// stay `unknown` here and are checked where they are read. The names are closed, because they are the cloud's own and it spells
// one thing differently from record to record: `customerUUID` on a bill, `customerUUId` in a ledger entry. Whoever mixes them up
// reads nothing and writes what nobody reads; so the compiler has to say it.

/** Beside a record's own fields: what only older versions or one reply call so. */
export type Fields<Name extends string> = { readonly [name in Name]?: unknown };

// The way of a bill, for whoever looks for one of its forms: `CartDraft` while goods are added, `KeptBill` and `HeldBill` put aside, `BillBody` on
// its way to the server, `BillRecord` in this computer's books, `ShownBill` as these answer a page, `CloudBill` as the server does. Pages read
// both into `BillHead` (lists) and `Bill` (with its goods), and paper is made of a `ReceiptOrder`.

/** A bill as a counter sends it. */
export type BillBody = Fields<
  | 'uuid'
  | 'receiptNumber'
  | 'customerUUID'
  | 'title'
  | 'diningOptionId'
  | 'shiftID'
  | 'shiftUUID'
  | 'discountCoupon'
  | 'discountExtra'
  | 'discountLoyalty'
  | 'discountProduct'
  | 'totalDiscount'
  | 'totalTax'
  | 'totalOtherCharges'
  | 'grossPrice'
  | 'netPrice'
  | 'roundOff'
  | 'status'
  | 'channelType'
  | 'refundedOrderUUID'
  | 'orderedDate'
  | 'updatedDate'
  | 'note'
  | 'onlineOrderId'
  | 'listOrderPayments'
  | 'listOrderItems'
  | 'listOrderOtherCharges'
>;

/** A stored sale or refund: its body, and what this computer and the cloud know of it. The screens read these names too. */
export type BillRecord = BillBody &
  Fields<
    | 'salesOrderId'
    | 'invoiceNo'
    | 'refundedInvoiceNo'
    | 'paymentStatus'
    | 'userId'
    | 'createdBy'
    | 'createdByUserId'
    | 'createdDate'
    | 'employeeId'
    | 'diningOption'
    | 'billType'
    | 'orderSource'
    | 'onlineOrderNo'
    | 'customerId'
    | 'customerName'
    | 'customerMobile'
    | 'customerMobileCountryCode'
    | 'customerEmail'
    | 'customerWhatsappOptOut'
    | 'totaltaxIncludedInPrice'
    | 'totaltaxExcludedInPrice'
    | 'loyaltyPointUsed'
    | 'loyaltyPointEarned'
    | 'loyaltyBalance'
  >;

/** A bill as the screens of this computer get it. */
export type ShownBill = BillRecord & Fields<'invoiceState' | 'isLocal' | 'uploadState' | 'cloud' | 'uploadText' | 'syncState'>;

export type BillLine = Fields<
  | 'uuid'
  | 'productUUID'
  | 'itemName'
  | 'skuCode'
  | 'barCode'
  | 'quantity'
  | 'refundedQuantity'
  | 'price'
  | 'modifierPrice'
  | 'discountUUID'
  | 'discountPercentage'
  | 'discountValue'
  | 'totalPrice'
  | 'totalModifierPrice'
  | 'totalBuyingPrice'
  | 'itemGrossPrice'
  | 'grossPrice'
  | 'totaltaxIncludedInPriceValue'
  | 'totaltaxExcludedInPriceValue'
  | 'totaltaxableValue'
  | 'totaltaxPercentage'
  | 'totalDiscount'
  | 'billDiscountShare'
  | 'taxableAmount'
  | 'netPrice'
  | 'comment'
  | 'refundedOrderItemUUID'
  | 'listOrderItemTax'
  | 'listOrderItemModifier'
>;

export type BillTax = Fields<'taxUUID' | 'taxName' | 'approachType' | 'taxPercentage' | 'taxValue' | 'lineTaxValue'>;

export type BillModifier = Fields<'modifierItemUUID' | 'itemName' | 'price'>;

export type BillPayment = Fields<
  'paymentTypeId' | 'paymentAmountTendered' | 'paymentTotal' | 'paymentChange' | 'name' | 'paymentTypeName'
>;

export type BillCharge = Fields<'otherChargesOnBillUUID' | 'type' | 'name' | 'percentage' | 'amount'>;

/** What a counter sends to take goods back. */
export type RefundRequest = Fields<
  'uuid' | 'originalOrderUUID' | 'reason' | 'items' | 'shiftUUID' | 'shiftID' | 'updatedDate' | 'channelType'
>;

/** A bill as the cloud reads it out: some names are spelled otherwise than in the body that was sent. */
export type CloudBill = BillRecord & Fields<'refundedSaleOrderUUID' | 'refundedSaleOrderId'>;

export type CloudBillLine = BillLine & Fields<'productUUId' | 'refundedSaleItemOrderUUID' | 'soldBy'>;

export type CloudBillTax = BillTax & Fields<'taxUUId'>;

/** A bill as it waits for upload. The server may have it as it was before a change: no answer came to an earlier try. */
export type WaitingBill = BillBody & Fields<'changedSinceSent'>;

/** How a refund waits for its upload. */
export type RefundPayload = Fields<'request' | 'localNetPrice'>;

/** A line of the sale, and how much of it comes back. */
export type RefundItem = Fields<'orderItemUUID' | 'refundQuantity'>;

export type CustomerRecord = Fields<
  | 'uuid'
  | 'serverId'
  | 'displayName'
  | 'mobileNumberCountryCode'
  | 'mobileNumber'
  | 'email'
  | 'address'
  | 'gender'
  | 'dob'
  | 'nextCollectionDate'
  | 'enableCreditLimit'
  | 'creditLimit'
  | 'vatNumber'
  | 'note'
  | 'whatsappOptOut'
  | 'totalBalance'
  | 'loyaltyPoints'
  | 'createdDate'
  | 'modifiedDate'
  | 'updatedDate'
  | 'id'
  | 'businessId'
  | 'organizationId'
  | 'code'
  | 'totalLoyalityPoint'
  | 'totalSpent'
  | 'totalOrders'
  | 'averageOrder'
  | 'returnsAmount'
  | 'returnsCount'
  | 'lastVisitDate'
  // Epoch ms of this computer: the balance holds what was uploaded before, and nothing that was uploaded from then on.
  | 'desktopBalanceReadAt'
  // Of one who was deleted elsewhere: the uuid under which he was made anew here.
  | 'desktopMadeAnewAs'
  // Of one who was refused and then discarded here: what the server said of him.
  | 'desktopRefusal'
>;

/** An entry of a customer's credit account. */
export type LedgerRecord = Fields<
  | 'uuid'
  | 'serverId'
  | 'id'
  | 'customerUUId'
  | 'customerId'
  | 'type'
  | 'amount'
  | 'credit'
  | 'debit'
  | 'paymentTypeId'
  | 'ledgerPaymentTypeId'
  | 'customerLedgerPaymentTypeId'
  | 'paymentTypeName'
  | 'comment'
  | 'description'
  | 'paymentDate'
  | 'settlements'
  | 'settledInvoiceNos'
  | 'autoSettle'
  | 'createdDate'
  | 'updatedDate'
  | 'modifiedDate'
  | 'createdBy'
  | 'createdUserId'
  | 'userId'
  | 'salesOrderId'
  | 'dueReceiptNumber'
  | 'dueSalesOrderId'
  | 'dueState'
  | 'billReceiptNumber'
  | 'billInvoiceNo'
  | 'billPaymentStatus'
  | 'billChannelType'
  | 'canDelete'
  | 'isActive'
>;

/** A bill that a payment pays, wholly or in part. */
export type Settlement = Fields<
  | 'orderUUId'
  | 'amount'
  | 'salesOrderId'
  | 'receiptNumber'
  | 'invoiceNo'
  | 'orderedDate'
  | 'netPrice'
  | 'paymentStatus'
  | 'channelType'
>;

export type ShiftRecord = Fields<
  | 'uuid'
  | 'cashOnStart'
  | 'cashOnEnd'
  | 'openedDate'
  | 'closedDate'
  | 'updatedDate'
  | 'reason'
  | 'userId'
  | 'shiftNumber'
  | 'isClosed'
  | 'shiftOpenedUser'
  | 'desktopAdopted'
>;

/** A shift as the register shows it, with its figures. */
export type ShiftSummary = ShiftRecord &
  Fields<
    | 'serverId'
    | 'sequenceNo'
    | 'shiftExist'
    | 'openingBalance'
    | 'shiftOpenedUserDisplayName'
    | 'shiftOpenedDate'
    | 'shiftClosingDate'
    | 'shiftOpenedAtUtc'
    | 'shiftClosedAtUtc'
    | 'difference'
    | 'item'
    | 'paymentTypeSummary'
    | 'duePaymentSummary'
    | 'totalCashPayment'
    | 'totalCashRefund'
    | 'totalCashIn'
    | 'totalCashOut'
    | 'totalExpectedCashAmount'
    | 'totalGrossSale'
    | 'totalRefund'
    | 'totalDiscount'
    | 'totalNetSale'
    | 'totalTax'
    | 'totalTendered'
    | 'totalCash'
    | 'totalCard'
    | 'totalCustomerCashIn'
    | 'totalCustomerCashOut'
    | 'desktopFigures'
    | 'desktopFiguresMissing'
    | 'desktopMoneyDecimals'
    | 'desktopTimeZone'
    | 'desktopUploadsNotHeld'
    | 'desktopServerOpenShift'
  >;

/** Cash put into the drawer or taken out of it. */
export type CashRecord = Fields<
  | 'uuid'
  | 'shiftUUID'
  | 'type'
  | 'amount'
  | 'comment'
  | 'categoryId'
  | 'paymentTypeId'
  | 'paymentDate'
  | 'createdDate'
  | 'updatedDate'
  | 'userId'
  | 'serverId'
  | 'modifiedDate'
>;

export type ProductRecord = Fields<
  | 'uuid'
  | 'serverId'
  | 'title'
  | 'localName'
  | 'soldBy'
  | 'categoryUUId'
  | 'discountUUId'
  | 'taxes'
  | 'modifiers'
  | 'trackStock'
  | 'barCode'
  | 'skuCode'
  | 'purchasePrice'
  | 'sellingPrice'
  | 'stockInHand'
  | 'lowStockReminder'
  | 'preventSaleWhenOutOfStock'
  | 'photoDisplayType'
  | 'color'
  | 'photoShape'
  | 'photo'
  | 'unitId'
  | 'createdDate'
  | 'modifiedDate'
  | 'name'
  | 'soldByWeight'
>;

/** A product as its own screen reads it: with what its record only names. */
export type ProductDetail = ProductRecord &
  Fields<
    | 'id'
    | 'categoryId'
    | 'category'
    | 'discountId'
    | 'discount'
    | 'unit'
    | 'listTaxes'
    | 'isTaxFree'
    | 'listModifiers'
    | 'description'
    | 'salePrice'
    | 'photoExtension'
    /** Why nobody can tell its stock for sure at this moment: in words, and only then there. */
    | 'stockInDoubt'
  >;

export type CategoryRecord = Fields<'uuid' | 'serverId' | 'name' | 'color' | 'productItemCount' | 'modifiedDate'>;

export type TaxRecord = Fields<
  'uuid' | 'serverId' | 'name' | 'type' | 'percentage' | 'modifiedDate' | 'approachType' | 'amount' | 'price'
>;

export type DiscountRecord = Fields<'uuid' | 'serverId' | 'name' | 'type' | 'value' | 'isActive' | 'modifiedDate'>;

export type ModifierRecord = Fields<'uuid' | 'serverId' | 'name' | 'modifierItem' | 'modifiedDate' | 'item'>;

export type ChargeRecord = Fields<
  'uuid' | 'serverId' | 'name' | 'type' | 'value' | 'defaultAddToBill' | 'createdDate' | 'modifiedDate'
>;

export type PaymentTypeRecord = Fields<
  | 'paymentTypeId'
  | 'name'
  | 'status'
  | 'isActive'
  | 'isDefault'
  | 'createdDate'
  | 'id'
  | 'serverId'
  | 'paymentTypeName'
  | 'ledgerPaymentTypeId'
  | 'modifiedDate'
>;

export type SettingRecord = Fields<'name' | 'value' | 'settingKey' | 'settingValue' | 'val'>;

declare const holds: unique symbol;
/** The json text of a record; `parseRecord` gives it back with its fields. */
export type JsonOf<R> = string & { readonly [holds]: R };
