export const settingsScreens = {
  // Saving
  saved: 'સચવાઈ ગયું',
  saveFailed: 'સાચવી શકાયું નહીં. ફરી પ્રયાસ કરો.',
  viewOnly: 'ફક્ત જોઈ શકાશે. બદલવા માટે સેટિંગ્સમાં ફેરફારની પરવાનગી જોઈએ.',
  notReady: 'આ દુકાનનું સર્વર હજી અપડેટ થયું નથી, તેથી આખા બિઝનેસનાં સેટિંગ્સ સાચવી શકાતાં નથી. સપોર્ટનો સંપર્ક કરો.',
  saveTexts: 'લખાણ સાચવો',
  textsUnsaved: 'તમારું અમુક લખાણ સચવાયું નથી. "લખાણ સાચવો" દબાવો.',
  switchesSaveAtOnce: 'સ્વિચ તરત સચવાય છે. લખાણનાં ખાનાં માટે "લખાણ સાચવો" દબાવવું પડે.',

  // Whose setting it is
  thisDeviceTitle: 'આ ડિવાઇસ',
  thisDeviceHelp: 'ફક્ત આ બ્રાઉઝરમાં સચવાય છે. દરેક ડિવાઇસની પોતાની પસંદગી રહે છે.',
  wholeBusinessTitle: 'આખો બિઝનેસ',
  wholeBusinessHelp: 'ઑનલાઇન સચવાય છે: દરેક ફોન, ટૅબ્લેટ અને વેબ POS.',
  wholeBusinessLocked: 'ફક્ત સેટિંગ્સમાં ફેરફાર કરી શકતા યુઝર આખા બિઝનેસવાળો ભાગ બદલી શકે છે.',

  // General settings
  cardMoneyDates: 'નાણાં અને તારીખ',
  cardReceiptPrefix: 'રસીદ ID નો આગળનો ભાગ',
  cardRoundOff: 'બિલનું રાઉન્ડ ઑફ',
  cardNotification: 'સૂચના',
  cardFeatures: 'સુવિધાઓ',
  cardStock: 'સ્ટોક',
  savePrefix: 'આગળનો ભાગ સાચવો',

  // Receipt settings
  cardTitle: 'બિલનું શીર્ષક',
  cardLogo: 'લોગો',
  logoHelp: 'દરેક બિલની ઉપર છપાય છે. અપલોડ કરવા કે દૂર કરવા ઇન્ટરનેટ જોઈએ.',
  logoUpload: 'લોગો અપલોડ કરો',
  logoRemove: 'લોગો દૂર કરો',
  logoNone: 'હજી લોગો નથી',
  logoOffline: 'તમે ઑફલાઇન છો. લોગો બદલવા ઇન્ટરનેટ જોડો.',
  logoUploaded: 'લોગો સચવાઈ ગયો',
  logoRemoved: 'લોગો દૂર કર્યો',
  cardBusiness: 'બિઝનેસની વિગતો',
  cardOrder: 'ઓર્ડર',
  cardCustomer: 'ગ્રાહકની વિગતો',
  cardItems: 'બિલ પર શું હોય',
  itemCode: 'આઇટમ કોડ',
  itemCodeHelp: 'દરેક આઇટમની નીચે આઇટમ કોડ (SKU) છાપો.',
  balanceAmount: 'ઉધાર બાકી',
  balanceAmountHelp: 'ગ્રાહક પાસે હજી જેટલું ઉધાર બાકી છે તે બિલના અંતે છાપો.',
  cardCashier: 'કેશિયર',
  cardFooter: 'નીચેનો ભાગ',
  termsTitle: 'નિયમો અને શરતો',

  // Printers
  printerHint: 'કાગળની પહોળાઈ, કૉપી, ટેમ્પલેટ અને પ્રિન્ટર "પ્રિન્ટર" માં સેટ થાય છે.',
  openPrinters: 'પ્રિન્ટર સેટિંગ્સ ખોલો',
  previewTitle: 'પ્રિવ્યૂ',
  saveSpacing: 'જગ્યા સાચવો',
  printerEndLines: 'અંતે વધારાની લાઇન',
  printerEndLinesHelp:
    'આ ડિવાઇસ પરથી છપાતા દરેક બિલ (બિલ, ફરી પ્રિન્ટ, ટેસ્ટ પ્રિન્ટ) પછી ખાલી લાઇન, જેથી કાગળ લખાણની નીચેથી ફાટે. રસીદ સેટિંગ્સની વધારાની લાઇનમાં ઉમેરાય છે.',
  contentHint: 'બિલ પર શું છપાય (લોગો, બિઝનેસ, ગ્રાહક, નીચેનો ભાગ, શરતો) તે "રસીદ" માં સેટ થાય છે.',
  openReceipt: 'રસીદ સેટિંગ્સ ખોલો',

  // Sales screen and sale completed screen
  salesLayout: 'વેચાણનો લેઆઉટ',
  salesLayoutHelp: 'ટાઇલમાં આઇટમની ટાઇલ દેખાય છે; યાદીમાં કાઉન્ટરનું ટેબલ દેખાય છે. આખી દુકાન માટે સરખું.',
  sizeSmall: 'નાનું',
  sizeMedium: 'મધ્યમ',
  sizeLarge: 'મોટું',
  design1: 'ક્લાસિક',
  design2: 'સુંદર',
  design3: 'ઘેરી',
  design4: 'ઉજવણી',
  design5: 'બે ભાગ',
  changeDueToast: 'ખૂણામાં નાનું પૉપ-અપ',
  toastCorner: 'પૉપ-અપની જગ્યા',
  toastCornerHelp: 'સ્ક્રીનના જે ખૂણામાં છૂટા પરત આપવાનું પૉપ-અપ દેખાય.',

  // Compulsory codes of an item
  barcodeRequired: 'બારકોડ જરૂરી છે.',
  skuRequired: 'SKU કોડ જરૂરી છે.',
  importColSku: 'SKU કોડ',
  importNeedBarcode: '{name}: બારકોડ જરૂરી છે.',
  importNeedSku: '{name}: SKU કોડ જરૂરી છે.',
  importSkuTooLong: '"{name}" નો SKU કોડ 12 અક્ષરથી લાંબો છે.',
};
