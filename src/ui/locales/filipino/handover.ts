export const handover = {
  title: 'Hindi pa na-upload',
  switchMessage: '{business}: may mga entry sa computer na ito na hindi pa na-upload.',
  signOutMessage: '{business}: hindi pa na-upload ang mga entry na ito.',
  switchBlocked:
    '{count} entry ng negosyong ito ang hindi pa na-upload. Lumipat ng negosyo kapag na-upload na. Ayusin sa "{problems}" ang mga kailangan mong tingnan.',
  switchBlockedOne:
    '1 entry ng negosyong ito ang hindi pa na-upload. Lumipat ng negosyo kapag na-upload na. Kung kailangan mo itong tingnan, ayusin ito sa "{problems}".',
  signInAs: '{business}: para ma-upload ang mga entry na ito, mag-log in sa account na gumawa ng mga ito.',
  left: 'May mga entry na hindi na-upload. Tingnan ang internet at subukan muli, o ayusin ang mga ito sa "{problems}".',
  bills: 'Mga bill: {count}',
  cash: 'Mga entry ng cash: {count}',
  others: 'Iba pang entry: {count}',
  thisBusiness: 'Ang negosyong ito',
  anotherBusiness: 'Ibang negosyo',
  uploadNow: 'I-upload ngayon',
  tryAgain: 'Subukan muli',
  export: 'I-export',
  fixInSync: 'Ayusin sa "{problems}"',
  discardContinue: 'Tanggalin at magpatuloy',
  discardSignOut: 'Tanggalin at mag-log out',
  confirmMessage:
    '{business}: tatanggalin ang mga entry na ito sa computer na ito at hindi na kailanman maa-upload. Hindi na ito maibabalik.',
  discard: 'Tanggalin',
  exported: 'Na-save ang kopya sa {file}',
  exportFailed: 'Hindi na-save ang kopya. Walang tinanggal.',
  working: 'Sandali lang…',
};
