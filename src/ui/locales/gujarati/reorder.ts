export const reorder = {
  title: 'સ્માર્ટ ખરીદી યાદી',
  subtitle: 'ખલાસ થાય તે પહેલાં શું ખરીદવું, તમારા છેલ્લા {days} દિવસના વેચાણ પરથી.',

  // List
  colItem: 'આઇટમ',
  colStock: 'સ્ટોકમાં',
  colPerDay: 'વેચાણ / દિવસ',
  colLasts: 'ચાલશે',
  colBuy: 'ખરીદો',
  colCost: 'અંદાજિત ખર્ચ',
  total: 'કુલ',
  lastsDays: '{n} દિવસ',
  lastsOneDay: '1 દિવસ',
  lastsNone: '—',
  notEnoughSalesTag: 'પૂરતું વેચાણ નથી',

  // Why an item is on it
  why: 'કેમ?',
  whyLow:
    'રોજ લગભગ {perDay} વેચાય છે. {stock} બચ્યા છે, જે લગભગ {days} દિવસ ચાલશે. {total} દિવસ ચલાવવા {buy} ખરીદો (આવતાં {lead} + ચાલે {cover} + વધારાના {safety}).',
  whyLowNoDays: 'રોજ લગભગ {perDay} વેચાય છે. {total} દિવસ ચલાવવા {buy} ખરીદો (આવતાં {lead} + ચાલે {cover} + વધારાના {safety}).',
  whyNoSales:
    'છેલ્લા {window} દિવસમાં વેચાણ નથી, પણ સ્ટોક {stock} તમારી ચેતવણીની મર્યાદા {alert} જેટલો કે તેથી ઓછો છે. મર્યાદાના 2 × સુધી પહોંચવા {buy} ખરીદો.',
  whyNotEnough: 'છેલ્લા {window} દિવસમાં ફક્ત {count} વાર વેચાયું, તેથી આ ફક્ત અંદાજ છે. સ્ટોક {stock} ઓછો છે. {buy} ખરીદો.',

  // Around the list
  refresh: 'રિફ્રેશ કરો',
  updated: 'અપડેટ {time}',
  print: 'પ્રિન્ટ કરો',
  share: 'WhatsApp પર શેર કરો',
  shareTitle: 'ખરીદી યાદી',
  nothing: 'બધું સ્ટોકમાં છે. આજે કંઈ ખરીદવાનું નથી.',
  littleHistory: 'હજી પૂરતું વેચાણ નથી. 2–4 અઠવાડિયાં બિલ કર્યા પછી યાદી વધુ સારી બનશે.',
  limits: 'સ્ટોક ન હોય તેવા દિવસ, સીઝન, પેકનું માપ કે એક્સપાયરી આમાં ગણાતાં નથી.',
  stockOff: 'ખરીદી યાદી મેળવવા સ્ટોકનો હિસાબ ચાલુ કરો.',
  openSettings: 'સેટિંગ્સ ખોલો',
  offline: 'ઇન્ટરનેટ નથી. ખરીદી યાદી માટે ઇન્ટરનેટ જોઈએ; જોડીને ફરી પ્રયાસ કરો.',
  error: 'ખરીદી યાદી લોડ થઈ શકી નહીં. ફરી પ્રયાસ કરો.',
  retry: 'ફરી પ્રયાસ કરો',

  // Reorder settings
  settings: 'સેટિંગ્સ',
  settingsTitle: 'ખરીદી યાદીનાં સેટિંગ્સ',
  windowDays: 'કેટલા દિવસનું વેચાણ જોવું',
  windowOption: 'છેલ્લા {n} દિવસ',
  leadDays: 'માલ આવતાં લાગતા દિવસ',
  coverDays: 'કેટલા દિવસ માટે ખરીદવું',
  safetyDays: 'વધારાના દિવસ (સલામતી)',
  save: 'સાચવો',
  cancel: 'રદ કરો',
  saved: 'ખરીદી યાદીનાં સેટિંગ્સ સચવાઈ ગયાં.',
  badWindow: 'વેચાણનો ગાળો 14, 28 કે 56 દિવસ હોવો જોઈએ.',
  badLead: 'માલ આવવાના દિવસ 0 થી 30 હોવા જોઈએ.',
  badCover: 'કેટલા દિવસ ચાલે તે 1 થી 60 હોવું જોઈએ.',
  badSafety: 'વધારાના દિવસ 0 થી 14 હોવા જોઈએ.',
};
