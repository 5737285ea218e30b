// Money, dates, stock, the receipt number and the round-off of a bill.

export const generalSettings = {
  // Language
  language: 'Language',

  // General settings
  currencySymbol: 'Currency',
  currencySymbolHelp: 'Currency used for pricing and billing',
  searchCurrency: 'Search currency...',
  currencySavedSymbol: '{symbol} ({currency})',
  decimalPlaces: 'Decimals',
  dateFormat: 'Date format',
  timeZone: 'Time zone',
  timeZoneHelp: 'Dates and times on every screen are shown in this time zone.',
  timeZoneNotSet: 'Not set (uses the time zone of this device)',
  timeZoneOther: 'Other (id {id})',
  timeZoneSearch: 'Search city or zone, e.g. Kolkata',
  none: 'None',
  enableDiningOption: 'Dining options',
  enableDiningOptionHelp: 'Pick dine-in, takeaway or delivery on each bill',
  barCodeRequired: 'Barcode required',
  barCodeRequiredHelp: 'New items need a barcode',
  skuCodeRequired: 'SKU code required',
  skuCodeRequiredHelp: 'New items need an SKU code',
  scanBarCode: 'Scan barcode',
  scanBarCodeHelp: 'Add items with the camera or a barcode scanner',
  lowStockNotification: 'Low stock alert',
  lowStockNotificationHelp: 'Warn when an item is running low',
  salesReportFrequency: 'Sales Report Frequency',
  salesReportFrequencyHelp: 'Receive business summary report via email',
  freqNone: 'None',
  freqDaily: 'Daily',
  freqWeekly: 'Weekly',
  freqMonthly: 'Monthly',
  allowOutOfStockSelling: 'Allow selling when out of stock',
  allowOutOfStockSellingHelp:
    'On: items that track stock can still be sold when none is left (stock goes below zero). Off: billing refuses a stock-tracked item that has run out. The owner also gets the end-of-day stock alert email.',
  openBillsSetting: 'Open bills',
  openBillsSettingHelp:
    'Save a bill and take payment later. Saved bills are kept on this phone or in this browser, for this business; clearing the browser data or reinstalling the app removes them.',
  failedLoadSettings: 'Failed to load settings',
  saving: 'Saving...',

  // Receipt ID prefix
  receiptIdPrefix: 'Receipt ID Prefix',
  receiptIdPrefixHelp:
    'Text before the invoice number the server gives every bill (e.g. INV- makes INV-1, INV-2 …). Up to 8 letters, digits, - or /. Leave empty for numbers only.',
  receiptIdPrefixPlaceholder: 'e.g., INV-',
  receiptIdPrefixExample: 'Invoice numbers: {example} …',
  receiptIdPrefixNext: 'Next invoice: {number}',
  receiptIdPrefixNote:
    'Approximate: the number carries on from your last bill. Changing the prefix never restarts it, and old bills keep their number.',
  receiptIdPrefixInvalid: 'Receipt ID Prefix: use up to 8 letters, digits, - or /.',
  failedUpdateReceipt: 'Failed to update receipt settings',

  // Bill round-off: the rupee amounts are a pattern that the round-off choices fill with the shop's money
  roundOff: 'Bill round-off',
  roundOffHelp:
    'Round the bill total to a whole amount. Only the amount to pay changes; item prices and taxes stay the same. Change, credit and refunds use the rounded total.',
  roundOffOff: 'Off',
  roundOffNearest1: 'Nearest ₹1',
  roundOffNearest050: 'Nearest ₹0.50',
  roundOffDown1: 'Always down to ₹1',
  roundOffUp1: 'Always up to ₹1',
  roundOffExample: 'Example bill',
  roundOffItemsTotal: 'Items total',
  roundOffTax: 'Tax',
  roundOffLine: 'Round off',
  roundOffBillTotal: 'Bill total',
  roundOffNoLine: 'No round off: the customer pays the exact amount.',

  // No screen asks for these yet; the translations carry them too
  languageHelp: 'The language of every screen on this device',
  general: 'General Settings',
  savedSuccess: 'Saved successfully',
  menuPersonalInfo: 'Personal Information',
  menuChangePassword: 'Change Password',
  menuEditBusiness: 'Edit Business Profile',
  menuGeneralSetting: 'General Settings',
  menuReceiptSetting: 'Receipt Settings',
  menuLoyaltySetting: 'Loyalty Settings',
  menuMyBusinesses: 'My Businesses',
  menuOnlineStore: 'Online Store',
  generalUpdated: 'General settings updated successfully',
  enableSaveOrder: 'Open bills',
  enableSaveOrderHelp: 'Save a bill and take payment later',
  shift: 'Shift',
  shiftHelp: 'Count the drawer when a shift starts and ends',
  notification: 'Notification',
  negativeStockAlert: 'Stock below zero alert',
  negativeStockAlertHelp: 'Warn when an item was sold without stock',
};
