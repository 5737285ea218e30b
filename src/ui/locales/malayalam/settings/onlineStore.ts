export const onlineStoreSettings = {
  osWhatsappHelp: 'നിങ്ങളുടെ കടയുടെ WhatsApp നമ്പർ (ഐച്ഛികം).',
  osWhatsappPlaceholder: '+{code} മൊബൈൽ നമ്പർ',
  storeSaveCheckDetails: 'ഓൺലൈൻ സ്റ്റോർ സേവ് ചെയ്യാനായില്ല. ചില വിവരങ്ങൾ വിട്ടുപോയി. പരിശോധിച്ച് വീണ്ടും ശ്രമിക്കുക.',
  storeLinkTaken: 'ഈ സ്റ്റോർ ലിങ്ക് മറ്റൊരാൾ എടുത്തിട്ടുണ്ട്. മറ്റൊന്ന് തിരഞ്ഞെടുക്കുക.',
  storeSaveFailed: 'ഓൺലൈൻ സ്റ്റോർ ക്രമീകരണങ്ങൾ സേവ് ചെയ്യാനായില്ല. വീണ്ടും ശ്രമിക്കുക.',
  failedUpdateSettings: 'ക്രമീകരണങ്ങൾ പുതുക്കാനായില്ല',
};
