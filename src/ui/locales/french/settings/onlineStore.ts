export const onlineStoreSettings = {
  osWhatsappHelp: 'Le numéro WhatsApp de votre boutique (facultatif).',
  osWhatsappPlaceholder: '+{code} numéro de mobile',
  storeSaveCheckDetails:
    "Impossible d'enregistrer la boutique en ligne. Il manque des informations sur la boutique. Vérifiez-les et réessayez.",
  storeLinkTaken: 'Ce lien de boutique est déjà pris. Choisissez-en un autre.',
  storeSaveFailed: "Impossible d'enregistrer les paramètres de la boutique en ligne. Réessayez.",
  failedUpdateSettings: 'Échec de la mise à jour des paramètres',
};
