// What the cards of the settings screens say beside their switches: saving, the scope of a choice, the
// logo, and the checks for a barcode or an SKU code that the shop has made compulsory.

export const settingsScreens = {
  // Saving
  saved: 'Saved',
  saveFailed: 'Could not save. Please try again.',
  viewOnly: 'View only. You need permission to edit settings to change these.',
  notReady: 'The server of this shop is not updated yet, so whole-business settings cannot be saved. Please contact support.',
  saveTexts: 'Save texts',
  textsUnsaved: 'You have unsaved text. Press "Save texts".',
  switchesSaveAtOnce: 'Switches save at once. Text fields need "Save texts".',

  // Whose setting it is
  thisDeviceTitle: 'This device',
  thisDeviceHelp: 'Saved in this browser only. Each device keeps its own choice.',
  wholeBusinessTitle: 'Whole business',
  wholeBusinessHelp: 'Saved online: every phone, tablet and the web POS.',
  wholeBusinessLocked: 'Only users who can edit settings can change the whole-business part.',

  // General settings
  cardMoneyDates: 'Money & dates',
  cardReceiptPrefix: 'Receipt ID Prefix',
  cardRoundOff: 'Bill round-off',
  cardNotification: 'Notification',
  cardFeatures: 'Features',
  cardStock: 'Stock',
  savePrefix: 'Save prefix',

  // Receipt settings
  cardTitle: 'Bill title',
  cardLogo: 'Logo',
  logoHelp: 'Printed at the top of every bill. Upload or remove needs internet.',
  logoUpload: 'Upload logo',
  logoRemove: 'Remove logo',
  logoNone: 'No logo yet',
  logoOffline: 'You are offline. Connect to the internet to change the logo.',
  logoUploaded: 'Logo saved',
  logoRemoved: 'Logo removed',
  cardBusiness: 'Business details',
  cardOrder: 'Order',
  cardCustomer: 'Customer details',
  cardItems: 'On the bill',
  itemCode: 'Item code',
  itemCodeHelp: 'Print the item code (SKU) under each item.',
  balanceAmount: 'Balance amount',
  balanceAmountHelp: 'Print the amount the customer still owes at the end of the bill.',
  cardCashier: 'Cashier',
  cardFooter: 'Footer',
  termsTitle: 'Terms and conditions',

  // Printers
  printerHint: 'Paper width, copies, template and printer are set in Printers.',
  openPrinters: 'Open Printers',
  previewTitle: 'Preview',
  saveSpacing: 'Save spacing',
  printerEndLines: 'Extra lines at the end',
  printerEndLinesHelp:
    'Blank lines fed after every bill printed from this device (bill, reprint, Test print), so the paper tears off below the text. Added to the extra lines set in Receipt.',
  contentHint: 'What prints on the bill (logo, business, customer, footer, terms) is set in Receipt.',
  openReceipt: 'Open Receipt',

  // Sales screen and sale completed screen
  salesLayout: 'Sales layout',
  salesLayoutHelp: 'Grid shows item tiles; List shows the counter table. Same for the whole shop.',
  sizeSmall: 'Small',
  sizeMedium: 'Medium',
  sizeLarge: 'Large',
  design1: 'Classic',
  design2: 'Elegant',
  design3: 'Dark hero',
  design4: 'Celebration',
  design5: 'Split panel',
  changeDueToast: 'Small pop-up in the corner',
  toastCorner: 'Toast position',
  toastCornerHelp: 'Corner of this screen where the change-due toast shows.',

  // Compulsory codes of an item
  barcodeRequired: 'Barcode is required.',
  skuRequired: 'SKU code is required.',
  importColSku: 'SKU code',
  importNeedBarcode: '{name}: Barcode is required.',
  importNeedSku: '{name}: SKU code is required.',
  importSkuTooLong: 'The SKU code of "{name}" is longer than 12 characters.',
};
