// The shop's records and the names of their fields. Values come from pages, from the cloud and from older versions, so they stay
// `unknown` here and are checked where they are read. Only the listed names are allowed, because the cloud spells the same field
// differently from record to record: `customerUUID` on a bill, `customerUUId` in a ledger entry. Without the compiler's help, a
// mixed-up name would go unnoticed and lose the value.

/** Fields with these names and unchecked values; also adds names that only older versions or a single reply use. */
export type Fields<Name extends string> = { readonly [name in Name]?: unknown };

// The types of a bill, in the order of its life: `CartDraft` while items are added, `KeptBill` and `HeldBill` while it is put
// aside, `BillBody` when it is sent to the server, `BillRecord` in this computer's database, `ShownBill` when this computer
// answers a page, `CloudBill` when the server does. Pages turn both of these into `BillHead` (for lists) and `Bill` (with its
// items), and receipts are made from a `ReceiptOrder`.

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

/** A stored sale or refund: its body, and the fields that this computer and the cloud add. The screens read these names too. */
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

/** The request that a counter sends for a refund. */
export type RefundRequest = Fields<
  'uuid' | 'originalOrderUUID' | 'reason' | 'items' | 'shiftUUID' | 'shiftID' | 'updatedDate' | 'channelType'
>;

/** A bill as the cloud returns it: some names are spelled differently from those in the body that was sent. */
export type CloudBill = BillRecord & Fields<'refundedSaleOrderUUID' | 'refundedSaleOrderId'>;

export type CloudBillLine = BillLine & Fields<'productUUId' | 'refundedSaleItemOrderUUID' | 'soldBy'>;

export type CloudBillTax = BillTax & Fields<'taxUUId'>;

/** A bill that waits for upload. `changedSinceSent`: the server may have an older version, as an earlier try got no answer. */
export type WaitingBill = BillBody & Fields<'changedSinceSent'>;

/** The payload of a refund that waits for upload. */
export type RefundPayload = Fields<'request' | 'localNetPrice'>;

/** An item of the sale, and the quantity that is returned. */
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
  // Epoch ms of this computer's clock: the balance includes everything uploaded before this time, and nothing uploaded later.
  | 'desktopBalanceReadAt'
  // For a customer who was deleted elsewhere: the uuid under which he was created again here.
  | 'desktopMadeAnewAs'
  // For a customer whom the server refused and who was then discarded here: the server's message.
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

/** A product as its own screen reads it: with the details of the records that it refers to. */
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
    /** Text that says why the stock isn't certain at the moment; absent when it is. */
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
/** The JSON text of a record; `parseRecord` returns it with the record's fields. */
export type JsonOf<R> = string & { readonly [holds]: R };
