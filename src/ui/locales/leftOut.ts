// Ten languages are offered to try out, and a page starts in English again after them. They hold what a cashier needs to sell, and
// leave out these keys: English answers for them. A star stands for a whole section.

export const LEFT_OUT_BY_TRIAL_LANGUAGES: Readonly<Record<string, string>> = {
  addons: '*',
  apps: '*',
  assistant: '*',
  auth: `
    loggedInElsewhere businessDetails signupVerified signupTitle signupSubtitle businessName optional
    businessNamePlaceholder businessNameLength signupCountryNote businessNameRequired businessEmail businessEmailRequired
    businessMobile businessMobileRequired createBusinessSignIn creatingBusiness backToSignIn`,
  billing: `
    weightLine itemOutOfStock discountTooLarge loyalty loyaltyBalanceHint splitBill chooseTable tableBillCount orTypeName
    saveNoBusiness splitBillTitle splitBillsN splitBillChip splitInBill splitAddBill splitSave splitHint billSplit
    undoRemoved undo weightPerKg weightKg weightG weightPlusG weightPlusKg weightAdd splitBillNamed`,
  catalog: `
    newCategoryOption newCategoryTitle notTrackedCount stockCountSaved productNameMax64 itemPriceMinZero weightNoModifiers
    zeroPriceTitle zeroPriceMessage saveAnyway imageTypeError barcodeCheckDigitWarning removePhoto photoWillBeRemoved
    setCount countedQuantityLabel stockReasonRequired countFixReason newStockAfterCount stockCountNoChange
    discardChangesTitle discardAdjustMessage keepEditing discard importColBarcode importColTax importColStock importTaxHint
    importTaxHintIntl importAdding importBusy importStopped importNeedName importNeedPrice importNeedStock
    importBarcodeTooLong importNothingSelected importTooManyRows`,
  common: 'taxWord accessDenied noPosPermission noScreenPermission noActionPermission readOnlyNoPermission',
  counter: 'colMrp',
  customers: `
    customerOrders customersCount customersCountOne deleteCustomer deleteHasBalance deleteHasAdvance deleteOwes mobileIndia
    mobileCountry gstinInvalid taxIdTooLong openingBalanceTooLarge invalidCreditLimit openingBalance invalidOpeningBalance
    openingBalanceFailed editDescriptionOnly overpayTitle overpayMessage settleNextBill keepAsAdvance changeAmount
    keepAdvanceTitle keepAdvanceBodyOwes keepAdvanceBody paymentReceivedAdvance extraKeptAsAdvance rowForBill lineBill
    lineBillUnknown withInvoice lineAdvance moreBillsOne moreBillsMany entryPaidFor entryOpenBill entryDetailsTitle refunded
    dates returnsLine averageOrderInfo billEntryLocked nextCollection nextCollectionNotSet nextCollectionSet
    nextCollectionChange nextCollectionClear nextCollectionHelp nextCollectionSaved nextCollectionCleared
    nextCollectionFailed nextCollectionPastDate collectionNextLabel collectionSetDate dueToday overdueDays overdueOneDay
    dueInDays filterDueToday filterOverdue balanceToReceive balanceToPay noBalance toReceiveSuffix toPaySuffix
    loyaltyPointsPill creditLimitPill creditOverLimitPill actionRemind actionStatement actionCall actionWhatsApp ledgerToday
    filterBills filterPayments ledgerPaymentReceived ledgerPaidToCustomer ledgerCreditBill ledgerCreditRefund
    ledgerCreditWord ledgerBal ledgerDetails ledgerViewBill ledgerReceiptLink ledgerEmpty ledgerNoMatch remindMessage
    remindMessageDated statementTitle statementOpening statementClosing statementDetails statementNoEntries whatsappMessages
    whatsappMessagesHelp whatsappOffTag whatsappOptedOut balanceAfter`,
  dashboard: `
    salesMinusRefunds loyaltyRedeemedToday vsSameTimeYesterday sales customersCountOne pnlCurrentOnly charges refundsExTax
    netSalesExTax taxGst pnlTotal monthToDate statusCancelled statusDraft statusUnknown statusDue toCollectToday
    toCollectSubtitle collectToday collectOverdue collectCustomers collectCustomersOne noCollectionsDue viewDueCustomers
    bizCombinedTitle bizStripTitle bizStripToday bizStripOrders bizStripMonth bizThisMonth bizThisMonthNet
    bizSectionsCurrentOnly bizLoadFailed busyHours busiestAt last4Weeks noSalesYet billsCount billsCountOne dayMon dayTue
    dayWed dayThu dayFri daySat daySun`,
  itemDetail: '*',
  itemLookup: '*',
  loyaltyReport: '*',
  orders: `
    madeIn madeInWeb madeInPhone madeInTablet madeInDesktop searchReceiptOrInvoiceNo invoiceNo billsCount tableBillsTitle
    tableFree showBills openBill moveTable moveTableHint noFreeTable billMoved merge mergeTitle mergeHint noMergeBill
    billsMerged refundToOriginalPayments receivePayment outstanding amountReceived paymentMethod paymentDate notePlaceholder
    paymentForReceipt paymentReceivedSuccess amountExceedsOutstanding overDueNote receiveWithAdvance keepAdvanceTitle
    keepAdvanceBody changeAmount keepAsAdvance paymentReceivedAdvance theCustomer selectPaymentMethod enterValidAmount
    failedLoadPaymentInfo failedRecordPayment saving creditDue creditDueBills creditDueTotal creditDueHelp creditDueSearch
    creditDueEmpty customer collect refresh`,
  payment: `
    whatsapp whatsappReceipt whatsappNumber whatsappHint whatsappSentTo whatsappRemaining useCustomerMobile mobileRequired
    invalidMobile whatsappFailed creditOnce creditLimitExceeded nonCashOverBill showKeypad hideKeypad splitPayment splitHint
    splitEqually splitEquallyInto restInCash chooseType pickTypeForPart splitTake splitTapToPay splitPaidTick splitNoMethod
    splitUndo splitCdUndo splitCdRemove nothingLeft partRemoved useLoyalty useLoyaltyHint loyaltyBalance
    loyaltyRequiresCustomer loyaltyNotPositive loyaltyBelowMinimum loyaltyAboveBalance loyaltyAboveToPay loyaltyAboveCap`,
  pinLock: '*',
  receipt: 'logoType',
  reports: `
    noOutOfStockMatch charges sales refund saleBills salesTotal returnsTotal netSpent avgPerBill earlierReturnsHint
    collectionsDue collectionsDueSubtitle dueDate daysOverdue amountToCollect dueStatus dueTodayTotal overdueTotal
    grandTotal noCollectionsDue exportCsv exportedRows plView plOverview plByProduct plByCategory discByEmployee discOrders
    discPercentOfGross noRowsForPeriod plCharges plSalesReturns plReturnCost refundHint plOrders plSalesNet roundOff
    inclTaxAdjust plTaxIncludedInPrice plTotalTaxCollected plInfoNotInTotal salesExGst netSalesExGst refundsExGst costOfItemsSold
    loyaltyRedeemed plGrossProfit profitBeforeLoyalty loyaltySeePl plGstCollected infoTitle infoOpen infoClose bizLabel
    bizCurrent bizAll bizSingleOnly bizRangeTooLong bizNoAccess bizByBusiness bizTotal bizCountBusinesses bizSkipped
    bizCurrencies bizCustomerCurrentOnly dailyCash dailyUpi dailyOther dailyTotal dailySummaryTitle dailyShareWhatsApp dailyShareTitle
    info.profit info.profitLoyaltyPart info.loss info.salesExGst info.netSalesExGst info.refundsExGst info.cost info.loyalty
    info.grossProfit info.profitAfterLoyalty info.profitBeforeLoyalty info.margin info.bills info.itemsSold info.grossSale
    info.itemSales info.discount info.taxAdded info.charges info.roundOff info.inclTaxAdjust info.salesBillTotal
    info.refundBillTotal info.netSale info.itemNetSale info.gstCollected info.credit info.refundsExTax info.netSalesExTax
    info.taxGst info.pnlTotal`,
  settings: `
    currencySavedSymbol timeZone timeZoneHelp timeZoneNotSet timeZoneOther timeZoneSearch allowOutOfStockSelling
    allowOutOfStockSellingHelp openBillsSettingHelp receiptIdPrefix receiptIdPrefixHelp receiptIdPrefixPlaceholder
    receiptIdPrefixExample receiptIdPrefixNext receiptIdPrefixNote receiptIdPrefixInvalid roundOff roundOffHelp roundOffOff
    roundOffNearest1 roundOffNearest050 roundOffDown1 roundOffUp1 roundOffExample roundOffItemsTotal roundOffTax
    roundOffLine roundOffBillTotal roundOffNoLine menuMyBusinesses menuOnlineStore businessType businessTypeChoose
    businessTypeRequired businessTypeLoadFailed businessTypeUnknown businessTypeSearch businessTypeNoMatch
    businessTypeClearSearch businessTypeTablesOn businessTypeTablesOff myBusinesses businessCount addBusiness businessAdded
    failedAddBusiness businessCurrent businessOpen businessSwitching businessSwitchTitle businessSearch businessNoMatch
    tables tablesLocal tableNew tableEdit tableNamePlaceholder tableNameRequired tableNameDuplicate tableSaved tableDeleted
    tableDeleteConfirm tablesEmpty tablesNotRestaurant tableName newPasswordLettersDigits loyaltyPercentInvalid
    loyaltyPercentDecimals loyaltyPercentRange loyaltyMinRedeem loyaltyMinRedeemHelp loyaltyMinRedeemInvalid
    loyaltyMaxRedeem loyaltyMaxRedeemHelp loyaltyMaxRedeemInvalid loyaltyMaxRedeemRange loyaltyRedeemNotReady onlineStore
    menuShare menuTvMenu osEnabled osEnabledHelp osSlug osSlugHelp osWhatsapp osTheme osTags osTagsHelp osAbout osHours
    osHoursHelp osHoursPh onlineStoreUpdated osOrderMode osOrderHandling osOrderHandlingHelp osDeliveryTime osDeliveryFee
    osMinOrder osOrderModePayOnline osHandlingWhatsappOnly osHandlingCreateOrder osDeliveryTimePh osMsgTitle osMsgStyle
    osMsgStyleHelp osMsgDetailed osMsgShort osClosingNote osClosingNoteHelp osClosingNotePh`,
  share: '*',
  shift: `
    cashMovements noCashMovements shortBy overBy exact shortLabel overLabel whyShort whyOver checkingShift startShiftToSell
    startShiftForMoney reason cashInReasonHint cashOutReasonHint enterValidAmount category paymentType noCategories
    noPaymentTypes selectCategoryPaymentType cashMovementFailed saving chargesAdjustments dueCollectedCash`,
  sidebar: 'creditDue settingsMenu.otherDevices settingsMenu.shareApp',
  subscription: 'waVerifyFailed paymentConfirming paymentConfirmingWait paymentStillConfirming checkAgain',
  tvMenu: '*',
  webParity: '*',
};
