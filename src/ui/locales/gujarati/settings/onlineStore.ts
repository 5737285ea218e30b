export const onlineStoreSettings = {
  osWhatsappHelp: 'તમારી દુકાનનો WhatsApp નંબર (વૈકલ્પિક).',
  osWhatsappPlaceholder: '+{code} મોબાઇલ નંબર',
  storeSaveCheckDetails: 'ઑનલાઇન દુકાન સાચવી શકાઈ નહીં. દુકાનની અમુક વિગતો ખૂટે છે. તપાસીને ફરી પ્રયાસ કરો.',
  storeLinkTaken: 'દુકાનની આ લિંક પહેલેથી લેવાઈ ગઈ છે. બીજી પસંદ કરો.',
  storeSaveFailed: 'ઑનલાઇન દુકાનનાં સેટિંગ્સ સાચવી શકાયાં નહીં. ફરી પ્રયાસ કરો.',
  failedUpdateSettings: 'સેટિંગ્સ અપડેટ થઈ શક્યાં નહીં',
};
