export const settingsScreens = {
  // Saving
  saved: 'Na-save na',
  saveFailed: 'Hindi ma-save. Subukan muli.',
  viewOnly: 'Tingnan lang. Kailangan mo ng pahintulot na mag-edit ng mga setting para baguhin ang mga ito.',
  notReady:
    'Hindi pa na-update ang server ng tindahang ito, kaya hindi ma-save ang mga setting ng buong negosyo. Makipag-ugnayan sa support.',
  saveTexts: 'I-save ang mga text',
  textsUnsaved: 'May text na hindi pa naka-save. Pindutin ang "I-save ang mga text".',
  switchesSaveAtOnce: 'Agad na nase-save ang mga switch. Sa mga text field, kailangan ang "I-save ang mga text".',

  // Whose setting it is
  thisDeviceTitle: 'Device na ito',
  thisDeviceHelp: 'Naka-save lang sa browser na ito. May sariling pili ang bawat device.',
  wholeBusinessTitle: 'Buong negosyo',
  wholeBusinessHelp: 'Naka-save online: bawat phone, tablet at ang web POS.',
  wholeBusinessLocked: 'Mga user lang na puwedeng mag-edit ng mga setting ang makakapagbago ng bahagi ng buong negosyo.',

  // General settings
  cardMoneyDates: 'Pera at mga petsa',
  cardReceiptPrefix: 'Prefix ng Receipt ID',
  cardRoundOff: 'Pag-round ng bill',
  cardNotification: 'Notification',
  cardFeatures: 'Mga Feature',
  cardStock: 'Stock',
  savePrefix: 'I-save ang prefix',

  // Receipt settings
  cardTitle: 'Pamagat ng bill',
  cardLogo: 'Logo',
  logoHelp: 'Naka-print sa itaas ng bawat bill. Kailangan ng internet para i-upload o alisin.',
  logoUpload: 'I-upload ang logo',
  logoRemove: 'Alisin ang logo',
  logoNone: 'Wala pang logo',
  logoOffline: 'Offline ka. Kumonekta sa internet para palitan ang logo.',
  logoUploaded: 'Na-save na ang logo',
  logoRemoved: 'Inalis na ang logo',
  cardBusiness: 'Mga detalye ng negosyo',
  cardOrder: 'Order',
  cardCustomer: 'Mga detalye ng customer',
  cardItems: 'Nasa bill',
  itemCode: 'Item code',
  itemCodeHelp: 'I-print ang item code (SKU) sa ilalim ng bawat item.',
  balanceAmount: 'Balanseng utang',
  balanceAmountHelp: 'I-print sa dulo ng bill ang utang pa ng customer.',
  cardCashier: 'Cashier',
  cardFooter: 'Footer',
  termsTitle: 'Mga tuntunin at kondisyon',

  // Printers
  printerHint: 'Ang lapad ng papel, mga kopya, template at printer ay naka-set sa Mga printer.',
  openPrinters: 'Buksan ang Mga printer',
  previewTitle: 'Preview',
  saveSpacing: 'I-save ang spacing',
  printerEndLines: 'Mga dagdag na linya sa dulo',
  printerEndLinesHelp:
    'Mga blangkong linya pagkatapos ng bawat bill na naka-print mula sa device na ito (bill, reprint, Test Print), para sa ilalim ng text mapunit ang papel. Idinadagdag sa mga dagdag na linyang naka-set sa Resibo.',
  contentHint: 'Ang mga naka-print sa bill (logo, negosyo, customer, footer, tuntunin) ay naka-set sa Resibo.',
  openReceipt: 'Buksan ang Resibo',

  // Sales screen and sale completed screen
  salesLayout: 'Layout ng benta',
  salesLayoutHelp:
    'Ipinapakita ng "Tiles" ang mga tile ng item; ng "Ipakita bilang listahan" ang table ng counter. Pareho sa buong tindahan.',
  sizeSmall: 'Maliit',
  sizeMedium: 'Katamtaman',
  sizeLarge: 'Malaki',
  design1: 'Klasiko',
  design2: 'Elegante',
  design3: 'Madilim na hero',
  design4: 'Pagdiriwang',
  design5: 'Hating panel',
  changeDueToast: 'Maliit na pop-up sa sulok',
  toastCorner: 'Puwesto ng pop-up',
  toastCornerHelp: 'Sulok ng screen kung saan lalabas ang pop-up ng sukli.',

  // Compulsory codes of an item
  barcodeRequired: 'Kailangan ang barcode.',
  skuRequired: 'Kailangan ang SKU code.',
  importColSku: 'SKU code',
  importNeedBarcode: '{name}: Kailangan ang barcode.',
  importNeedSku: '{name}: Kailangan ang SKU code.',
  importSkuTooLong: 'Mas mahaba sa 12 character ang SKU code ng "{name}".',
};
