/**
 * Supplies the Hindi wording shared by the general, receipt, printer and sales screen settings,
 * plus errors about item codes. Two ideas run through the texts: where a setting is kept (this
 * browser alone, or online for the whole business) and when it is saved (switches at once, texts
 * after a button press). A setting moved from one group to the other needs its help text changed
 * as well, or users will be told the wrong reach.
 */
export const settingsScreens = {
  // Saving
  saved: 'सेव हो गया',
  saveFailed: 'सेव नहीं हो सका। कृपया फिर से कोशिश करें।',
  viewOnly: 'केवल देखने के लिए। इन्हें बदलने के लिए सेटिंग्स संपादित करने की अनुमति चाहिए।',
  notReady: 'इस दुकान का सर्वर अभी अपडेट नहीं है, इसलिए पूरे बिज़नेस की सेटिंग्स सेव नहीं हो सकतीं। कृपया सहायता से संपर्क करें।',
  saveTexts: 'टेक्स्ट सेव करें',
  textsUnsaved: 'आपका कुछ टेक्स्ट सेव नहीं हुआ है। "टेक्स्ट सेव करें" दबाएँ।',
  switchesSaveAtOnce: 'स्विच तुरंत सेव होते हैं। टेक्स्ट के लिए "टेक्स्ट सेव करें" दबाना होता है।',

  // Whose setting it is
  thisDeviceTitle: 'यह डिवाइस',
  thisDeviceHelp: 'केवल इस ब्राउज़र में सेव होता है। हर डिवाइस की अपनी पसंद रहती है।',
  wholeBusinessTitle: 'पूरा बिज़नेस',
  wholeBusinessHelp: 'ऑनलाइन सेव होता है: हर फ़ोन, टैबलेट और वेब POS के लिए।',
  wholeBusinessLocked: 'पूरे बिज़नेस वाला हिस्सा केवल वे बदल सकते हैं जिन्हें सेटिंग्स संपादित करने की अनुमति है।',

  // General settings
  cardMoneyDates: 'पैसे और तारीखें',
  cardReceiptPrefix: 'रसीद नंबर प्रीफ़िक्स',
  cardRoundOff: 'बिल राउंड ऑफ़',
  cardNotification: 'सूचना',
  cardFeatures: 'सुविधाएँ',
  cardStock: 'स्टॉक',
  savePrefix: 'प्रीफ़िक्स सेव करें',

  // Receipt settings
  cardTitle: 'बिल का शीर्षक',
  cardLogo: 'लोगो',
  logoHelp: 'हर बिल पर सबसे ऊपर छपता है। अपलोड करने या हटाने के लिए इंटरनेट चाहिए।',
  logoUpload: 'लोगो अपलोड करें',
  logoRemove: 'लोगो हटाएँ',
  logoNone: 'अभी तक कोई लोगो नहीं',
  logoOffline: 'आप ऑफ़लाइन हैं। लोगो बदलने के लिए इंटरनेट से जुड़ें।',
  logoUploaded: 'लोगो सेव हो गया',
  logoRemoved: 'लोगो हटाया गया',
  cardBusiness: 'बिज़नेस की जानकारी',
  cardOrder: 'ऑर्डर',
  cardCustomer: 'ग्राहक की जानकारी',
  cardItems: 'बिल पर',
  itemCode: 'आइटम कोड',
  itemCodeHelp: 'हर आइटम के नीचे आइटम कोड (SKU) प्रिंट करें।',
  balanceAmount: 'बकाया राशि',
  balanceAmountHelp: 'ग्राहक पर अब भी जितना बकाया है, वह बिल के अंत में प्रिंट करें।',
  cardCashier: 'कैशियर',
  cardFooter: 'फ़ुटर',
  termsTitle: 'नियम और शर्तें',

  // Printers
  printerHint: 'काग़ज़ की चौड़ाई, कॉपियाँ, टेम्पलेट और प्रिंटर "प्रिंटर" में सेट होते हैं।',
  openPrinters: 'प्रिंटर खोलें',
  previewTitle: 'प्रीव्यू',
  saveSpacing: 'स्पेसिंग सेव करें',
  printerEndLines: 'अंत में अतिरिक्त लाइनें',
  printerEndLinesHelp:
    'इस डिवाइस से छपे हर बिल के बाद खाली लाइनें (बिल, दोबारा प्रिंट, टेस्ट प्रिंट), ताकि काग़ज़ टेक्स्ट के नीचे से फटे। ये "रसीद" में सेट की गई अतिरिक्त लाइनों में जुड़ती हैं।',
  contentHint: 'बिल पर क्या छपता है (लोगो, बिज़नेस, ग्राहक, फ़ुटर, शर्तें) यह "रसीद" में सेट होता है।',
  openReceipt: 'रसीद खोलें',

  // Sales screen and sale completed screen
  salesLayout: 'बिक्री लेआउट',
  salesLayoutHelp: 'ग्रिड में आइटम की टाइलें दिखती हैं; सूची में काउंटर की तालिका। पूरी दुकान के लिए एक ही।',
  sizeSmall: 'छोटा',
  sizeMedium: 'मध्यम',
  sizeLarge: 'बड़ा',
  design1: 'क्लासिक',
  design2: 'एलिगेंट',
  design3: 'डार्क हीरो',
  design4: 'जश्न',
  design5: 'दो हिस्से',
  changeDueToast: 'कोने में छोटा पॉपअप',
  toastCorner: 'पॉपअप की जगह',
  toastCornerHelp: 'वापसी के पैसे का पॉपअप इस स्क्रीन के किस कोने में दिखे।',

  // Compulsory codes of an item
  barcodeRequired: 'बारकोड ज़रूरी है।',
  skuRequired: 'SKU कोड ज़रूरी है।',
  importColSku: 'SKU कोड',
  importNeedBarcode: '{name}: बारकोड ज़रूरी है।',
  importNeedSku: '{name}: SKU कोड ज़रूरी है।',
  importSkuTooLong: '"{name}" का SKU कोड 12 अक्षरों से लंबा है।',
};
