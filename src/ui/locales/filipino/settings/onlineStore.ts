export const onlineStoreSettings = {
  osWhatsappHelp: 'WhatsApp number ng tindahan mo (opsyonal).',
  osWhatsappPlaceholder: '+{code} mobile number',
  storeSaveCheckDetails:
    'Hindi ma-save ang online store. May kulang na detalye ng tindahan. Tingnan ang mga ito at subukan muli.',
  storeLinkTaken: 'May gumagamit na ng link na ito. Pumili ng iba.',
  storeSaveFailed: 'Hindi ma-save ang mga setting ng online store. Subukan muli.',
  failedUpdateSettings: 'Nabigong i-update ang mga setting',
};
