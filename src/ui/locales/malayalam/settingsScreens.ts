export const settingsScreens = {
  // Saving
  saved: 'സേവ് ചെയ്തു',
  saveFailed: 'സേവ് ചെയ്യാനായില്ല. വീണ്ടും ശ്രമിക്കുക.',
  viewOnly: 'കാണാൻ മാത്രം. ഇവ മാറ്റാൻ ക്രമീകരണങ്ങൾ തിരുത്താനുള്ള അനുമതി വേണം.',
  notReady: 'ഈ കടയുടെ സെർവർ ഇതുവരെ പുതുക്കിയിട്ടില്ല, അതിനാൽ മുഴുവൻ ബിസിനസിനുള്ള ക്രമീകരണങ്ങൾ സേവ് ചെയ്യാനാവില്ല. സപ്പോർട്ടുമായി ബന്ധപ്പെടുക.',
  saveTexts: 'വാചകങ്ങൾ സേവ് ചെയ്യുക',
  textsUnsaved: 'സേവ് ചെയ്യാത്ത വാചകമുണ്ട്. "വാചകങ്ങൾ സേവ് ചെയ്യുക" അമർത്തുക.',
  switchesSaveAtOnce: 'സ്വിച്ചുകൾ ഉടൻ സേവ് ആകും. വാചകങ്ങൾക്ക് "വാചകങ്ങൾ സേവ് ചെയ്യുക" അമർത്തണം.',

  // Whose setting it is
  thisDeviceTitle: 'ഈ ഉപകരണം',
  thisDeviceHelp: 'ഈ ബ്രൗസറിൽ മാത്രം സേവ് ആകും. ഓരോ ഉപകരണത്തിനും സ്വന്തം ക്രമീകരണം.',
  wholeBusinessTitle: 'മുഴുവൻ ബിസിനസ്',
  wholeBusinessHelp: 'ഓൺലൈനിൽ സേവ് ആകും: എല്ലാ ഫോണിലും ടാബ്‌ലെറ്റിലും വെബ് POS-ലും.',
  wholeBusinessLocked: 'ക്രമീകരണങ്ങൾ തിരുത്താൻ അനുമതിയുള്ളവർക്ക് മാത്രമേ മുഴുവൻ ബിസിനസിന്റെ ഭാഗം മാറ്റാനാവൂ.',

  // General settings
  cardMoneyDates: 'പണവും തീയതിയും',
  cardReceiptPrefix: 'രസീത് ID പ്രിഫിക്സ്',
  cardRoundOff: 'ബിൽ റൗണ്ട് ഓഫ്',
  cardNotification: 'അറിയിപ്പ്',
  cardFeatures: 'സൗകര്യങ്ങൾ',
  cardStock: 'സ്റ്റോക്ക്',
  savePrefix: 'പ്രിഫിക്സ് സേവ് ചെയ്യുക',

  // Receipt settings
  cardTitle: 'ബില്ലിന്റെ തലക്കെട്ട്',
  cardLogo: 'ലോഗോ',
  logoHelp: 'എല്ലാ ബില്ലിന്റെയും മുകളിൽ പ്രിന്റ് ചെയ്യും. അപ്‌ലോഡ് ചെയ്യാനോ നീക്കാനോ ഇന്റർനെറ്റ് വേണം.',
  logoUpload: 'ലോഗോ അപ്‌ലോഡ് ചെയ്യുക',
  logoRemove: 'ലോഗോ നീക്കുക',
  logoNone: 'ഇതുവരെ ലോഗോ ഇല്ല',
  logoOffline: 'നിങ്ങൾ ഓഫ്‌ലൈനാണ്. ലോഗോ മാറ്റാൻ ഇന്റർനെറ്റ് കണക്റ്റ് ചെയ്യുക.',
  logoUploaded: 'ലോഗോ സേവ് ചെയ്തു',
  logoRemoved: 'ലോഗോ നീക്കി',
  cardBusiness: 'ബിസിനസ് വിവരങ്ങൾ',
  cardOrder: 'ഓർഡർ',
  cardCustomer: 'ഉപഭോക്താവിന്റെ വിവരങ്ങൾ',
  cardItems: 'ബില്ലിൽ',
  itemCode: 'ഇന കോഡ്',
  itemCodeHelp: 'ഓരോ ഇനത്തിനും താഴെ ഇന കോഡ് (SKU) പ്രിന്റ് ചെയ്യുക.',
  balanceAmount: 'കുടിശ്ശിക തുക',
  balanceAmountHelp: 'ഉപഭോക്താവ് ഇനി തരാനുള്ള തുക ബില്ലിന്റെ അവസാനം പ്രിന്റ് ചെയ്യുക.',
  cardCashier: 'കാഷ്യർ',
  cardFooter: 'താഴത്തെ ഭാഗം',
  termsTitle: 'നിബന്ധനകളും വ്യവസ്ഥകളും',

  // Printers
  printerHint: 'കടലാസിന്റെ വീതി, കോപ്പികൾ, മാതൃക, പ്രിന്റർ എന്നിവ "പ്രിന്ററുകൾ" എന്നതിൽ ക്രമീകരിക്കാം.',
  openPrinters: 'പ്രിന്ററുകൾ തുറക്കുക',
  previewTitle: 'പ്രിവ്യൂ',
  saveSpacing: 'അകലം സേവ് ചെയ്യുക',
  printerEndLines: 'അവസാനം അധിക വരികൾ',
  printerEndLinesHelp:
    'ഈ ഉപകരണത്തിൽ നിന്ന് പ്രിന്റ് ചെയ്യുന്ന ഓരോ ബില്ലിനും ശേഷമുള്ള ഒഴിഞ്ഞ വരികൾ (ബിൽ, വീണ്ടും പ്രിന്റ്, ടെസ്റ്റ് പ്രിന്റ്), കടലാസ് എഴുത്തിന് താഴെ കീറാൻ. "രസീത്" എന്നതിൽ വച്ച അധിക വരികളോട് ഇത് ചേരും.',
  contentHint: 'ബില്ലിൽ എന്തൊക്കെ പ്രിന്റ് ചെയ്യണം (ലോഗോ, ബിസിനസ്, ഉപഭോക്താവ്, താഴത്തെ ഭാഗം, നിബന്ധനകൾ) എന്നത് "രസീത്" എന്നതിൽ ക്രമീകരിക്കാം.',
  openReceipt: 'രസീത് തുറക്കുക',

  // Sales screen and sale completed screen
  salesLayout: 'വിൽപ്പന ലേഔട്ട്',
  salesLayoutHelp: 'ടൈലുകളിൽ ഇനങ്ങൾ ടൈലായി കാണാം; പട്ടികയിൽ കൗണ്ടർ പട്ടിക കാണാം. മുഴുവൻ കടയ്ക്കും ഒരുപോലെ.',
  sizeSmall: 'ചെറുത്',
  sizeMedium: 'ഇടത്തരം',
  sizeLarge: 'വലുത്',
  design1: 'ക്ലാസിക്',
  design2: 'മനോഹരം',
  design3: 'ഇരുണ്ട തലക്കെട്ട്',
  design4: 'ആഘോഷം',
  design5: 'വിഭജിത പാനൽ',
  changeDueToast: 'മൂലയിലെ ചെറിയ പോപ്പ്‌അപ്പ്',
  toastCorner: 'പോപ്പ്‌അപ്പിന്റെ സ്ഥാനം',
  toastCornerHelp: 'കൊടുക്കാനുള്ള ബാക്കി സ്ക്രീനിന്റെ ഏത് മൂലയിൽ കാണിക്കണം.',

  // Compulsory codes of an item
  barcodeRequired: 'ബാർകോഡ് നിർബന്ധമാണ്.',
  skuRequired: 'SKU കോഡ് നിർബന്ധമാണ്.',
  importColSku: 'SKU കോഡ്',
  importNeedBarcode: '{name}: ബാർകോഡ് നിർബന്ധമാണ്.',
  importNeedSku: '{name}: SKU കോഡ് നിർബന്ധമാണ്.',
  importSkuTooLong: '"{name}" എന്നതിന്റെ SKU കോഡ് 12 അക്ഷരങ്ങളിൽ കൂടുതലാണ്.',
};
