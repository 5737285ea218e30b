export const settingsScreens = {
  // Saving
  saved: 'ಸೇವ್ ಆಗಿದೆ',
  saveFailed: 'ಸೇವ್ ಆಗಲಿಲ್ಲ. ದಯವಿಟ್ಟು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  viewOnly: 'ನೋಡಲು ಮಾತ್ರ. ಇವನ್ನು ಬದಲಿಸಲು ಸೆಟ್ಟಿಂಗ್ ಬದಲಿಸುವ ಅನುಮತಿ ಬೇಕು.',
  notReady: 'ಈ ಅಂಗಡಿಯ ಸರ್ವರ್ ಇನ್ನೂ ಅಪ್‌ಡೇಟ್ ಆಗಿಲ್ಲ, ಆದ್ದರಿಂದ ಇಡೀ ಬಿಸಿನೆಸ್ ಸೆಟ್ಟಿಂಗ್‌ಗಳು ಸೇವ್ ಆಗುವುದಿಲ್ಲ. ದಯವಿಟ್ಟು ಸಪೋರ್ಟ್ ಸಂಪರ್ಕಿಸಿ.',
  saveTexts: 'ಬರಹ ಸೇವ್ ಮಾಡಿ',
  textsUnsaved: 'ಸೇವ್ ಆಗದ ಬರಹ ಇದೆ. "ಬರಹ ಸೇವ್ ಮಾಡಿ" ಒತ್ತಿ.',
  switchesSaveAtOnce: 'ಸ್ವಿಚ್‌ಗಳು ಕೂಡಲೇ ಸೇವ್ ಆಗುತ್ತವೆ. ಬರಹಗಳಿಗೆ "ಬರಹ ಸೇವ್ ಮಾಡಿ" ಒತ್ತಬೇಕು.',

  // Whose setting it is
  thisDeviceTitle: 'ಈ ಸಾಧನ',
  thisDeviceHelp: 'ಈ ಬ್ರೌಸರ್‌ನಲ್ಲಿ ಮಾತ್ರ ಸೇವ್ ಆಗುತ್ತದೆ. ಪ್ರತಿ ಸಾಧನಕ್ಕೂ ಅದರದೇ ಆಯ್ಕೆ.',
  wholeBusinessTitle: 'ಇಡೀ ಬಿಸಿನೆಸ್',
  wholeBusinessHelp: 'ಆನ್‌ಲೈನ್‌ನಲ್ಲಿ ಸೇವ್ ಆಗುತ್ತದೆ: ಎಲ್ಲಾ ಫೋನ್, ಟ್ಯಾಬ್ಲೆಟ್ ಮತ್ತು ವೆಬ್ POS.',
  wholeBusinessLocked: 'ಸೆಟ್ಟಿಂಗ್ ಬದಲಿಸಲು ಅನುಮತಿ ಇರುವವರು ಮಾತ್ರ ಇಡೀ ಬಿಸಿನೆಸ್ ಭಾಗ ಬದಲಿಸಬಹುದು.',

  // General settings
  cardMoneyDates: 'ಹಣ & ದಿನಾಂಕ',
  cardReceiptPrefix: 'ರಸೀದಿ ID ಪ್ರಿಫಿಕ್ಸ್',
  cardRoundOff: 'ಬಿಲ್ ರೌಂಡ್ ಆಫ್',
  cardNotification: 'ಸೂಚನೆ',
  cardFeatures: 'ಸೌಲಭ್ಯಗಳು',
  cardStock: 'ಸ್ಟಾಕ್',
  savePrefix: 'ಪ್ರಿಫಿಕ್ಸ್ ಸೇವ್ ಮಾಡಿ',

  // Receipt settings
  cardTitle: 'ಬಿಲ್ ಶೀರ್ಷಿಕೆ',
  cardLogo: 'ಲೋಗೋ',
  logoHelp: 'ಪ್ರತಿ ಬಿಲ್‌ನ ಮೇಲೆ ಪ್ರಿಂಟ್ ಆಗುತ್ತದೆ. ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಅಥವಾ ತೆಗೆಯಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು.',
  logoUpload: 'ಲೋಗೋ ಅಪ್‌ಲೋಡ್ ಮಾಡಿ',
  logoRemove: 'ಲೋಗೋ ತೆಗೆಯಿರಿ',
  logoNone: 'ಇನ್ನೂ ಲೋಗೋ ಇಲ್ಲ',
  logoOffline: 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ಲೋಗೋ ಬದಲಿಸಲು ಇಂಟರ್ನೆಟ್ ಕನೆಕ್ಟ್ ಮಾಡಿ.',
  logoUploaded: 'ಲೋಗೋ ಸೇವ್ ಆಗಿದೆ',
  logoRemoved: 'ಲೋಗೋ ತೆಗೆಯಲಾಗಿದೆ',
  cardBusiness: 'ಬಿಸಿನೆಸ್ ವಿವರಗಳು',
  cardOrder: 'ಆರ್ಡರ್',
  cardCustomer: 'ಗ್ರಾಹಕರ ವಿವರಗಳು',
  cardItems: 'ಬಿಲ್‌ನಲ್ಲಿ',
  itemCode: 'ಐಟಂ ಕೋಡ್',
  itemCodeHelp: 'ಪ್ರತಿ ಐಟಂ ಕೆಳಗೆ ಐಟಂ ಕೋಡ್ (SKU) ಪ್ರಿಂಟ್ ಮಾಡಿ.',
  balanceAmount: 'ಬಾಕಿ ಮೊತ್ತ',
  balanceAmountHelp: 'ಗ್ರಾಹಕರು ಇನ್ನೂ ಕೊಡಬೇಕಾದ ಬಾಕಿಯನ್ನು ಬಿಲ್‌ನ ಕೊನೆಯಲ್ಲಿ ಪ್ರಿಂಟ್ ಮಾಡಿ.',
  cardCashier: 'ಕ್ಯಾಶಿಯರ್',
  cardFooter: 'ಅಡಿಬರಹ',
  termsTitle: 'ನಿಯಮಗಳು ಮತ್ತು ಷರತ್ತುಗಳು',

  // Printers
  printerHint: 'ಪೇಪರ್ ಅಗಲ, ಪ್ರತಿಗಳು, ಟೆಂಪ್ಲೇಟ್ ಮತ್ತು ಪ್ರಿಂಟರ್ ಅನ್ನು "ಪ್ರಿಂಟರ್‌ಗಳು" ಪುಟದಲ್ಲಿ ಸೆಟ್ ಮಾಡಿ.',
  openPrinters: 'ಪ್ರಿಂಟರ್‌ಗಳನ್ನು ತೆರೆಯಿರಿ',
  previewTitle: 'ಪ್ರಿವ್ಯೂ',
  saveSpacing: 'ಅಂತರ ಸೇವ್ ಮಾಡಿ',
  printerEndLines: 'ಕೊನೆಯಲ್ಲಿ ಹೆಚ್ಚುವರಿ ಸಾಲುಗಳು',
  printerEndLinesHelp:
    'ಈ ಸಾಧನದಿಂದ ಪ್ರಿಂಟ್ ಆಗುವ ಪ್ರತಿ ಬಿಲ್ ನಂತರ ಬಿಡುವ ಖಾಲಿ ಸಾಲುಗಳು (ಬಿಲ್, ಮರುಪ್ರಿಂಟ್, ಟೆಸ್ಟ್ ಪ್ರಿಂಟ್), ಬರಹದ ಕೆಳಗೆ ಪೇಪರ್ ಹರಿಯಲು. "ರಸೀದಿ" ಪುಟದಲ್ಲಿ ಇಟ್ಟ ಹೆಚ್ಚುವರಿ ಸಾಲುಗಳಿಗೆ ಇವು ಸೇರುತ್ತವೆ.',
  contentHint: 'ಬಿಲ್‌ನಲ್ಲಿ ಏನು ಪ್ರಿಂಟ್ ಆಗಬೇಕು (ಲೋಗೋ, ಬಿಸಿನೆಸ್, ಗ್ರಾಹಕ, ಅಡಿಬರಹ, ನಿಯಮಗಳು) ಎಂಬುದನ್ನು "ರಸೀದಿ" ಪುಟದಲ್ಲಿ ಸೆಟ್ ಮಾಡಿ.',
  openReceipt: 'ರಸೀದಿ ತೆರೆಯಿರಿ',

  // Sales screen and sale completed screen
  salesLayout: 'ಮಾರಾಟ ಲೇಔಟ್',
  salesLayoutHelp: 'ಟೈಲ್‌ಗಳಲ್ಲಿ ಐಟಂಗಳು ಚೌಕಗಳಾಗಿ ಕಾಣುತ್ತವೆ; ಪಟ್ಟಿಯಲ್ಲಿ ಕೌಂಟರ್ ಪಟ್ಟಿ ಕಾಣುತ್ತದೆ. ಇಡೀ ಅಂಗಡಿಗೆ ಒಂದೇ.',
  sizeSmall: 'ಚಿಕ್ಕದು',
  sizeMedium: 'ಮಧ್ಯಮ',
  sizeLarge: 'ದೊಡ್ಡದು',
  design1: 'ಕ್ಲಾಸಿಕ್',
  design2: 'ಸೊಗಸು',
  design3: 'ಗಾಢ ನೋಟ',
  design4: 'ಸಂಭ್ರಮ',
  design5: 'ಎರಡು ಭಾಗ',
  changeDueToast: 'ಮೂಲೆಯಲ್ಲಿ ಚಿಕ್ಕ ಪಾಪ್‌ಅಪ್',
  toastCorner: 'ಪಾಪ್‌ಅಪ್ ಜಾಗ',
  toastCornerHelp: 'ಕೊಡಬೇಕಾದ ಚಿಲ್ಲರೆ ಈ ಪರದೆಯ ಯಾವ ಮೂಲೆಯಲ್ಲಿ ಕಾಣಬೇಕು.',

  // Compulsory codes of an item
  barcodeRequired: 'ಬಾರ್‌ಕೋಡ್ ಬೇಕು.',
  skuRequired: 'SKU ಕೋಡ್ ಬೇಕು.',
  importColSku: 'SKU ಕೋಡ್',
  importNeedBarcode: '{name}: ಬಾರ್‌ಕೋಡ್ ಬೇಕು.',
  importNeedSku: '{name}: SKU ಕೋಡ್ ಬೇಕು.',
  importSkuTooLong: '"{name}" SKU ಕೋಡ್ 12 ಅಕ್ಷರಕ್ಕಿಂತ ಉದ್ದವಾಗಿದೆ.',
};
