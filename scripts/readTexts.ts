// Prints the texts that a cashier sees from sign-in to receipt, in that order and with values filled in, to be read aloud. A
// sentence that has to be read twice is a fault.

import { english as desktopTexts } from '../src/ui/locales/desktop/english.ts';
import { ENGLISH } from '../src/ui/locales/english/dictionary.ts';
import { fillPlaceholders } from '../src/ui/locales/fillText.ts';
import { textAt } from '../src/ui/locales/translate.ts';

/** A step of the cashier, the section of its texts, and their keys; a key with a dot names its own section. */
type Stop = readonly [place: string, section: string, keys: string];

const ROAD: readonly Stop[] = [
  [
    'Sign in with a password',
    'auth',
    `welcomeBack signInSubtitle emailAddress emailPlaceholder password enterPasswordPlaceholder signIn signingIn signInWith
     mobileNumber instead enterEmail enterPassword loginFailed desktop.needsInternetSignIn loggedInElsewhere`,
  ],
  [
    'Sign in with a code',
    'auth',
    `enterDetails verifyOtp country otpHintMobile mobileNumber enterMobile invalidMobile sendOtp sending or alreadyPassword
     signInWithPassword otpSentTo changeNumber enterOtpLabel didntReceive resendOtp enterOtp otpFailed verifySignIn verifying`,
  ],
  ['Choose the store', 'auth', 'welcome selectSubtitle selectStoreHeading selectStore continue connecting switchFailed'],
  [
    'Open the shift',
    'shift',
    `checkingShift startShiftToSell cashRegister noActiveShift noActiveShiftHint openingCashBalance validOpeningBalance
     openRegister opening failedOpenShift shiftIsActive openedBy continueSelling`,
  ],
  [
    'Bill by touch',
    'billing',
    `directSale syncData refreshMasterData searchProducts all noProducts cart cartEmpty cartEmptyHint itemOutOfStock weightPerKg
     weightAdd undoRemoved undo addCustomer searchCustomer walkInCustomer noCustomerLinked noCustomersFound createNewCustomer
     dineIn addDiscount orderDiscount percentageType fixedType discountValue afterDiscount apply discountGtZero pctMax100
     fixedLtSubtotal addCharges applyCharges noChargesConfigured common.noActionPermission subtotal itemDiscount discountPct
     extraCharges taxIncluded tax roundOff total itemsQtyInfo payment`,
  ],
  [
    'Hold a bill and open it again',
    'billing',
    `holdOrder chooseTable orTypeName referencePlaceholder skip saveOrder cartSaved saveNoBusiness heldInvoices orders.heldOrders
     orders.searchHeldOrders orders.noHeldOrders orders.holdCartHint orders.minAgo orders.resumeOrder orders.discard
     orders.discardConfirm resumeAskTitle resumeAskBody resumeKeep resumeHoldAndOpen billingInProgress navItemsInCart okGotIt`,
  ],
  [
    'Bill by keyboard',
    'counter',
    `billLabel holdBillCreate maxTabs searchPlaceholder emptyAddBySearch or emptyScanBarcode noMatchingProducts arrowHint changeQty
     invalidQuantity changePrice invalidPrice deleteItem totalItems billDetails subTotal orderDiscount totalAmount receivedAmount
     customerDetails saveBill saveAndPrint paymentMethod cashReceived insufficient remaining fullyPaid returnChange
     changeBillLine validatePayment customerMandatoryCredit billSaved printFailed`,
  ],
  [
    'Take the money',
    'payment',
    `payment orderSummary itemsCount selectCustomer useLoyalty useLoyaltyHint desktop.needsInternetLoyalty totalDue exact
     payNames.cash payNames.online payNames.credit customerReq creditRequiresCustomer creditLimitExceeded nonCashOverBill
     splitPayment splitHint splitEqually splitEquallyInto restInCash splitTake pickTypeForPart splitTapToPay splitPaidTick
     partRemoved nothingLeft orderNotePlaceholder paid remaining change fullyPaid paidWithCredit validatePayment completeSale
     creatingOrder createOrderFailed desktop.localFailed`,
  ],
  [
    'Paid',
    'payment',
    `paymentSuccessful orderNoHash changeDue paidBill print printing email emailReceipt useCustomerEmail sendReceipt emailFailed
     receiptSent sentTo whatsappHint orderDetails newOrder pressEnter desktop.waitingToUploadOne`,
  ],
  [
    'On the receipt',
    'receipt',
    `taxInvoice orderHash invoiceNoLine columns.date dining cashier item qty amount subtotal discount billDiscount tax taxIncluded
     inclTaxAdjust otherCharges billing.roundOff grandTotal gstSummary gstRate taxableValue gstTax payNames.cash change
     loyaltyUsed pointsEarned pointsBalance balanceAmount columns.customer phone note termsAndConditions footerPlaceholder printed`,
  ],
];

// {name} is not filled in, because it may be a customer, an item or a bill.
const VALUES = {
  amount: '₹430.00',
  bill: '₹430.00',
  count: 3,
  credit: '₹130.00',
  cur: '₹',
  email: 'asha@example.com',
  error: 'The printer did not answer',
  id: 12,
  items: 3,
  kg: '0.500',
  length: 4,
  method: 'Cash',
  no: 7,
  num: 2,
  number: 1042,
  paid: '₹300.00',
  price: '₹80.00',
  qty: 5,
  query: 'Asha',
  symbol: '₹',
  tendered: '₹500.00',
  total: '₹430.00',
  value: 10,
};

const DESKTOP: Readonly<Record<string, string>> = desktopTexts;

function textOf(key: string): string {
  const text = textAt(ENGLISH, key) ?? DESKTOP[key];
  if (text === undefined) throw new Error(`No text has the key ${key}`);
  return fillPlaceholders(text, VALUES);
}

for (const [place, section, keys] of ROAD) {
  console.log(`\n${place}\n`);
  for (const key of keys.split(/\s+/)) console.log(`  ${textOf(key.includes('.') ? key : `${section}.${key}`)}`);
}
