export const settingsScreens = {
  // Saving
  saved: 'सेव्ह झाले',
  saveFailed: 'सेव्ह करता आले नाही. कृपया पुन्हा प्रयत्न करा.',
  viewOnly: 'फक्त पाहण्यासाठी. हे बदलण्यासाठी सेटिंग्ज संपादित करण्याची परवानगी हवी.',
  notReady: 'या दुकानाचा सर्व्हर अजून अपडेट झालेला नाही, म्हणून संपूर्ण व्यवसायाच्या सेटिंग्ज सेव्ह करता येत नाहीत. कृपया सहाय्याशी संपर्क साधा.',
  saveTexts: 'मजकूर सेव्ह करा',
  textsUnsaved: 'मजकूर अजून सेव्ह केलेला नाही. "मजकूर सेव्ह करा" दाबा.',
  switchesSaveAtOnce: 'स्विच लगेच सेव्ह होतात. मजकुरासाठी "मजकूर सेव्ह करा" दाबावे लागते.',

  // Whose setting it is
  thisDeviceTitle: 'हे डिव्हाइस',
  thisDeviceHelp: 'फक्त या ब्राउझरमध्ये सेव्ह. प्रत्येक डिव्हाइसची निवड वेगळी राहते.',
  wholeBusinessTitle: 'संपूर्ण व्यवसाय',
  wholeBusinessHelp: 'ऑनलाइन सेव्ह: प्रत्येक फोन, टॅबलेट आणि वेब POS साठी.',
  wholeBusinessLocked: 'संपूर्ण व्यवसायाचा भाग फक्त सेटिंग्ज संपादित करू शकणारे वापरकर्ते बदलू शकतात.',

  // General settings
  cardMoneyDates: 'पैसे आणि तारखा',
  cardReceiptPrefix: 'पावती ID प्रीफिक्स',
  cardRoundOff: 'बिलाचे राउंड ऑफ',
  cardNotification: 'सूचना',
  cardFeatures: 'सुविधा',
  cardStock: 'स्टॉक',
  savePrefix: 'प्रीफिक्स सेव्ह करा',

  // Receipt settings
  cardTitle: 'बिलाचे शीर्षक',
  cardLogo: 'लोगो',
  logoHelp: 'प्रत्येक बिलाच्या वर प्रिंट होतो. अपलोड करण्यासाठी किंवा हटवण्यासाठी इंटरनेट हवे.',
  logoUpload: 'लोगो अपलोड करा',
  logoRemove: 'लोगो हटवा',
  logoNone: 'अद्याप लोगो नाही',
  logoOffline: 'तुम्ही ऑफलाइन आहात. लोगो बदलण्यासाठी इंटरनेट जोडा.',
  logoUploaded: 'लोगो सेव्ह झाला',
  logoRemoved: 'लोगो हटवला',
  cardBusiness: 'व्यवसाय तपशील',
  cardOrder: 'ऑर्डर',
  cardCustomer: 'ग्राहक तपशील',
  cardItems: 'बिलावर',
  itemCode: 'आयटम कोड',
  itemCodeHelp: 'प्रत्येक आयटमखाली आयटम कोड (SKU) प्रिंट करा.',
  balanceAmount: 'शिल्लक रक्कम',
  balanceAmountHelp: 'ग्राहकाकडून अजून येणे बाकी असलेली रक्कम बिलाच्या शेवटी प्रिंट करा.',
  cardCashier: 'कॅशियर',
  cardFooter: 'तळटीप',
  termsTitle: 'अटी आणि शर्ती',

  // Printers
  printerHint: 'कागदाची रुंदी, प्रती, टेम्पलेट आणि प्रिंटर "प्रिंटर" मध्ये सेट होतात.',
  openPrinters: 'प्रिंटर उघडा',
  previewTitle: 'पूर्वावलोकन',
  saveSpacing: 'अंतर सेव्ह करा',
  printerEndLines: 'शेवटी अतिरिक्त ओळी',
  printerEndLinesHelp:
    'या डिव्हाइसवरून प्रिंट होणाऱ्या प्रत्येक बिलानंतरच्या रिकाम्या ओळी (बिल, पुन्हा प्रिंट, टेस्ट प्रिंट), म्हणजे कागद मजकुराखाली फाटतो. "पावती" मध्ये सेट केलेल्या अतिरिक्त ओळींत या जोडल्या जातात.',
  contentHint: 'बिलावर काय प्रिंट होते (लोगो, व्यवसाय, ग्राहक, तळटीप, अटी) ते "पावती" मध्ये सेट होते.',
  openReceipt: 'पावती उघडा',

  // Sales screen and sale completed screen
  salesLayout: 'विक्री मांडणी',
  salesLayoutHelp: 'टाइल्समध्ये आयटमच्या टाइल्स दिसतात; यादीमध्ये काउंटरचा तक्ता. संपूर्ण दुकानासाठी सारखेच.',
  sizeSmall: 'लहान',
  sizeMedium: 'मध्यम',
  sizeLarge: 'मोठा',
  design1: 'क्लासिक',
  design2: 'एलिगंट',
  design3: 'डार्क हिरो',
  design4: 'सेलिब्रेशन',
  design5: 'स्प्लिट पॅनेल',
  changeDueToast: 'कोपऱ्यात छोटा संदेश',
  toastCorner: 'छोट्या संदेशाची जागा',
  toastCornerHelp: 'परत द्यायच्या पैशांचा संदेश या स्क्रीनच्या कोणत्या कोपऱ्यात दिसेल.',

  // Compulsory codes of an item
  barcodeRequired: 'बारकोड आवश्यक आहे.',
  skuRequired: 'SKU कोड आवश्यक आहे.',
  importColSku: 'SKU कोड',
  importNeedBarcode: '{name}: बारकोड आवश्यक आहे.',
  importNeedSku: '{name}: SKU कोड आवश्यक आहे.',
  importSkuTooLong: '"{name}" चा SKU कोड 12 अक्षरांपेक्षा मोठा आहे.',
};
