export const settingsScreens = {
  // Saving
  saved: 'Enregistré',
  saveFailed: "Impossible d'enregistrer. Réessayez.",
  viewOnly: "Lecture seule. Il vous faut l'autorisation de modifier les paramètres pour changer ceci.",
  notReady:
    "Le serveur de cette boutique n'est pas encore à jour : les paramètres de toute l'entreprise ne peuvent pas être enregistrés. Contactez le support.",
  saveTexts: 'Enregistrer les textes',
  textsUnsaved: 'Des textes ne sont pas enregistrés. Appuyez sur « Enregistrer les textes ».',
  switchesSaveAtOnce: "Les interrupteurs s'enregistrent tout de suite. Les champs de texte demandent « Enregistrer les textes ».",

  // Whose setting it is
  thisDeviceTitle: 'Cet appareil',
  thisDeviceHelp: 'Enregistré seulement dans ce navigateur. Chaque appareil garde son propre choix.',
  wholeBusinessTitle: "Toute l'entreprise",
  wholeBusinessHelp: 'Enregistré en ligne : chaque téléphone, tablette et la caisse web.',
  wholeBusinessLocked:
    "Seuls les utilisateurs qui peuvent modifier les paramètres peuvent changer la partie « Toute l'entreprise ».",

  // General settings
  cardMoneyDates: 'Argent et dates',
  cardReceiptPrefix: 'Préfixe des reçus',
  cardRoundOff: 'Arrondi de la facture',
  cardNotification: 'Notification',
  cardFeatures: 'Fonctions',
  cardStock: 'Stock',
  savePrefix: 'Enregistrer le préfixe',

  // Receipt settings
  cardTitle: 'Titre de la facture',
  cardLogo: 'Logo',
  logoHelp: 'Imprimé en haut de chaque facture. Il faut internet pour le téléverser ou le retirer.',
  logoUpload: 'Téléverser le logo',
  logoRemove: 'Retirer le logo',
  logoNone: 'Aucun logo pour le moment',
  logoOffline: 'Vous êtes hors ligne. Connectez-vous à Internet pour changer le logo.',
  logoUploaded: 'Logo enregistré',
  logoRemoved: 'Logo retiré',
  cardBusiness: "Infos de l'entreprise",
  cardOrder: 'Commande',
  cardCustomer: 'Infos du client',
  cardItems: 'Sur la facture',
  itemCode: "Code de l'article",
  itemCodeHelp: "Imprimer le code de l'article (SKU) sous chaque article.",
  balanceAmount: 'Reste dû',
  balanceAmountHelp: 'Imprimer à la fin de la facture le montant que le client doit encore.',
  cardCashier: 'Caissier',
  cardFooter: 'Pied de page',
  termsTitle: 'Conditions générales',

  // Printers
  printerHint: "La largeur du papier, les copies, le modèle et l'imprimante se règlent dans « Imprimantes ».",
  openPrinters: 'Ouvrir les imprimantes',
  previewTitle: 'Aperçu',
  saveSpacing: "Enregistrer l'espacement",
  printerEndLines: 'Lignes en plus à la fin',
  printerEndLinesHelp:
    "Lignes vides après chaque facture imprimée depuis cet appareil (facture, réimpression, test d'impression), pour que le papier se coupe sous le texte. Elles s'ajoutent aux lignes en plus réglées dans « Reçu ».",
  contentHint: "Ce qui s'imprime sur la facture (logo, entreprise, client, pied de page, conditions) se règle dans « Reçu ».",
  openReceipt: 'Ouvrir le reçu',

  // Sales screen and sale completed screen
  salesLayout: 'Disposition des ventes',
  salesLayoutHelp:
    '« Tuiles » affiche les articles en grille ; « Afficher en liste » affiche le tableau du comptoir. Pareil pour toute la boutique.',
  sizeSmall: 'Petite',
  sizeMedium: 'Moyenne',
  sizeLarge: 'Grande',
  design1: 'Classique',
  design2: 'Élégant',
  design3: 'Sombre',
  design4: 'Fête',
  design5: 'Écran partagé',
  changeDueToast: 'Petite fenêtre dans le coin',
  toastCorner: 'Position du toast',
  toastCornerHelp: "Coin de cet écran où s'affiche la monnaie à rendre.",

  // Compulsory codes of an item
  barcodeRequired: 'Le code-barres est obligatoire.',
  skuRequired: 'Le code SKU est obligatoire.',
  importColSku: 'Code SKU',
  importNeedBarcode: '{name}: Le code-barres est obligatoire.',
  importNeedSku: '{name}: Le code SKU est obligatoire.',
  importSkuTooLong: 'Le code SKU de « {name} » dépasse 12 caractères.',
};
