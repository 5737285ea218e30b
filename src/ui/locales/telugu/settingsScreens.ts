export const settingsScreens = {
  // Saving
  saved: 'సేవ్ అయింది',
  saveFailed: 'సేవ్ చేయలేకపోయాం. దయచేసి మళ్లీ ప్రయత్నించండి.',
  viewOnly: 'చూడటానికి మాత్రమే. వీటిని మార్చడానికి సెట్టింగ్‌లు సవరించే అనుమతి కావాలి.',
  notReady: 'ఈ దుకాణం సర్వర్ ఇంకా అప్‌డేట్ కాలేదు, అందుకే మొత్తం వ్యాపారం సెట్టింగ్‌లు సేవ్ చేయలేం. దయచేసి మద్దతు బృందాన్ని అడగండి.',
  saveTexts: 'టెక్స్ట్ సేవ్ చేయండి',
  textsUnsaved: 'సేవ్ చేయని టెక్స్ట్ ఉంది. "టెక్స్ట్ సేవ్ చేయండి" నొక్కండి.',
  switchesSaveAtOnce: 'స్విచ్‌లు వెంటనే సేవ్ అవుతాయి. టెక్స్ట్‌కు "టెక్స్ట్ సేవ్ చేయండి" నొక్కాలి.',

  // Whose setting it is
  thisDeviceTitle: 'ఈ పరికరం',
  thisDeviceHelp: 'ఈ బ్రౌజర్‌లో మాత్రమే సేవ్ అవుతుంది. ఒక్కో పరికరానికి వేరే ఎంపిక ఉండవచ్చు.',
  wholeBusinessTitle: 'మొత్తం వ్యాపారం',
  wholeBusinessHelp: 'ఆన్‌లైన్‌లో సేవ్ అవుతుంది: అన్ని ఫోన్‌లు, ట్యాబ్లెట్‌లు, వెబ్ POSకి.',
  wholeBusinessLocked: 'సెట్టింగ్‌లు సవరించే అనుమతి ఉన్నవారు మాత్రమే మొత్తం వ్యాపారం భాగాన్ని మార్చగలరు.',

  // General settings
  cardMoneyDates: 'డబ్బు & తేదీలు',
  cardReceiptPrefix: 'రసీదు ID ప్రిఫిక్స్',
  cardRoundOff: 'బిల్లు రౌండ్ ఆఫ్',
  cardNotification: 'నోటిఫికేషన్',
  cardFeatures: 'ఫీచర్లు',
  cardStock: 'స్టాక్',
  savePrefix: 'ప్రిఫిక్స్ సేవ్ చేయండి',

  // Receipt settings
  cardTitle: 'బిల్ శీర్షిక',
  cardLogo: 'లోగో',
  logoHelp: 'ప్రతి బిల్లు పైన ప్రింట్ అవుతుంది. అప్‌లోడ్ చేయడానికి, తీసివేయడానికి ఇంటర్నెట్ కావాలి.',
  logoUpload: 'లోగో అప్‌లోడ్ చేయండి',
  logoRemove: 'లోగో తీసివేయండి',
  logoNone: 'ఇంకా లోగో లేదు',
  logoOffline: 'ఇంటర్నెట్ లేదు. లోగో మార్చడానికి ఇంటర్నెట్‌కు కనెక్ట్ అవ్వండి.',
  logoUploaded: 'లోగో సేవ్ అయింది',
  logoRemoved: 'లోగో తీసివేశాం',
  cardBusiness: 'వ్యాపార వివరాలు',
  cardOrder: 'ఆర్డర్',
  cardCustomer: 'కస్టమర్ వివరాలు',
  cardItems: 'బిల్‌పై',
  itemCode: 'ఐటమ్ కోడ్',
  itemCodeHelp: 'ప్రతి ఐటమ్ కింద ఐటమ్ కోడ్ (SKU) ప్రింట్ చేస్తుంది.',
  balanceAmount: 'బాకీ మొత్తం',
  balanceAmountHelp: 'కస్టమర్ ఇంకా ఇవ్వాల్సిన మొత్తం బిల్లు చివర ప్రింట్ చేస్తుంది.',
  cardCashier: 'క్యాషియర్',
  cardFooter: 'ఫుటర్',
  termsTitle: 'నిబంధనలు మరియు షరతులు',

  // Printers
  printerHint: 'పేపర్ వెడల్పు, కాపీలు, టెంప్లేట్, ప్రింటర్‌ను "ప్రింటర్‌లు"లో సెట్ చేయండి.',
  openPrinters: 'ప్రింటర్‌లు తెరవండి',
  previewTitle: 'ప్రివ్యూ',
  saveSpacing: 'ఖాళీలు సేవ్ చేయండి',
  printerEndLines: 'చివర అదనపు లైన్‌లు',
  printerEndLinesHelp:
    'ఈ పరికరం నుండి ప్రింట్ అయ్యే ప్రతి బిల్లు (బిల్లు, రీప్రింట్, టెస్ట్ ప్రింట్) తర్వాత ఖాళీ లైన్‌లు, పేపర్ వచనం కింద చిరగడానికి. "రసీదు"లో పెట్టిన అదనపు లైన్‌లకు ఇవి కలుస్తాయి.',
  contentHint: 'బిల్లుపై ఏం ప్రింట్ కావాలో (లోగో, వ్యాపారం, కస్టమర్, ఫుటర్, నిబంధనలు) "రసీదు"లో సెట్ చేయండి.',
  openReceipt: 'రసీదు తెరవండి',

  // Sales screen and sale completed screen
  salesLayout: 'అమ్మకాల లేఅవుట్',
  salesLayoutHelp: 'టైల్స్ ఐటమ్‌లను గడులుగా చూపిస్తుంది; జాబితా కౌంటర్ పట్టికను చూపిస్తుంది. మొత్తం దుకాణానికి ఒకటే.',
  sizeSmall: 'చిన్నది',
  sizeMedium: 'మధ్యస్థ',
  sizeLarge: 'పెద్దది',
  design1: 'క్లాసిక్',
  design2: 'సొగసైనది',
  design3: 'ముదురు హీరో',
  design4: 'వేడుక',
  design5: 'రెండు భాగాలు',
  changeDueToast: 'మూలలో చిన్న పాప్అప్',
  toastCorner: 'టోస్ట్ స్థానం',
  toastCornerHelp: 'ఇవ్వాల్సిన చిల్లర టోస్ట్ ఈ స్క్రీన్‌లో ఏ మూల కనిపించాలి.',

  // Compulsory codes of an item
  barcodeRequired: 'బార్‌కోడ్ తప్పనిసరి.',
  skuRequired: 'SKU కోడ్ తప్పనిసరి.',
  importColSku: 'SKU కోడ్',
  importNeedBarcode: '{name}: బార్‌కోడ్ తప్పనిసరి.',
  importNeedSku: '{name}: SKU కోడ్ తప్పనిసరి.',
  importSkuTooLong: '"{name}" SKU కోడ్ 12 అక్షరాల కంటే పొడవుగా ఉంది.',
};
