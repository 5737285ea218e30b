export const reorder = {
  title: 'Smart na listahan ng reorder',
  subtitle: 'Ano ang bibilhin bago maubos, mula sa huling {days} araw ng benta mo.',

  // List
  colItem: 'Item',
  colStock: 'May stock',
  colPerDay: 'Benta / araw',
  colLasts: 'Tatagal',
  colBuy: 'Bilhin',
  colCost: 'Tantyang gastos',
  total: 'Kabuuan',
  lastsDays: '{n} araw',
  lastsOneDay: '1 araw',
  lastsNone: '—',
  notEnoughSalesTag: 'Kulang ang benta',

  // Why an item is on it
  why: 'Bakit?',
  whyLow:
    'Mga {perDay} ang nabebenta bawat araw. Ang natitirang {stock} ay tatagal nang mga {days} araw. Bumili ng {buy} para sa {total} araw ({lead} bago dumating + {cover} + {safety} dagdag).',
  whyLowNoDays:
    'Mga {perDay} ang nabebenta bawat araw. Bumili ng {buy} para sa {total} araw ({lead} bago dumating + {cover} + {safety} dagdag).',
  whyNoSales:
    'Walang benta sa huling {window} araw, pero ang stock na {stock} ay nasa o mas mababa na sa antas ng paalala mo na {alert}. Bumili ng {buy} para bumalik sa 2 × ng antas ng paalala.',
  whyNotEnough:
    '{count} beses lang nabenta sa huling {window} araw, kaya tantya lang ito. Mababa ang stock na {stock}. Bumili ng {buy}.',

  // Around the list
  refresh: 'I-refresh',
  updated: 'Na-update {time}',
  print: 'I-print',
  share: 'I-share sa WhatsApp',
  shareTitle: 'Listahan ng reorder',
  nothing: 'Kumpleto ang stock. Walang kailangang i-reorder ngayong araw.',
  littleHistory: 'Kulang pa ang benta. Gaganda ang listahan pagkatapos ng 2–4 linggo ng mga bill.',
  limits: 'Hindi nito nakikita ang mga araw na walang stock, panahon, laki ng pakete o expiry.',
  stockOff: 'I-on ang pag-track ng stock para magkaroon ng listahan ng reorder.',
  openSettings: 'Buksan ang mga setting',
  offline: 'Walang internet. Kailangan ng internet ng listahan ng reorder; kumonekta at subukan muli.',
  error: 'Hindi ma-load ang listahan ng reorder. Subukan muli.',
  retry: 'Subukan muli',

  // Reorder settings
  settings: 'Settings',
  settingsTitle: 'Mga setting ng reorder',
  windowDays: 'Bentang titingnan',
  windowOption: 'Huling {n} araw',
  leadDays: 'Mga araw bago dumating ang stock',
  coverDays: 'Mga araw na bibilhan',
  safetyDays: 'Mga dagdag na araw (para sigurado)',
  save: 'I-save',
  cancel: 'Kanselahin',
  saved: 'Na-save na ang mga setting ng reorder.',
  badWindow: 'Dapat 14, 28 o 56 araw ang panahon ng benta.',
  badLead: 'Dapat 0 hanggang 30 ang mga araw ng pagdating.',
  badCover: 'Dapat 1 hanggang 60 ang mga araw na bibilhan.',
  badSafety: 'Dapat 0 hanggang 14 ang mga dagdag na araw.',
};
