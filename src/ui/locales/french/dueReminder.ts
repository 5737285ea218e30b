export const dueReminder = {
  // Message
  title: 'Rappel de paiement',
  greeting: 'Bonjour {name},',
  greetingNoName: 'Bonjour,',
  billIntro: 'Petit rappel : un paiement reste dû sur votre facture.',
  ledgerIntro: 'Petit rappel concernant votre solde restant dû.',
  billNo: 'N° de facture : {value}',
  invoiceNo: 'N° de facture fiscale : {value}',
  date: 'Date : {value}',
  total: 'Total : {value}',
  paid: 'Payé : {value}',
  due: 'Reste dû : {value}',
  balance: 'Solde dû : {value}',
  asOf: 'Au : {value}',
  payBy: 'Merci de payer avant le : {value}',
  howToPay: 'Comment payer : au magasin en espèces, par UPI ou par carte. Répondez à ce message pour toute question.',
  howToPayWithoutUpi: 'Comment payer : au magasin en espèces ou par carte. Répondez à ce message pour toute question.',
  pdfBill: 'Votre facture est jointe en PDF.',
  pdfStatement: 'Votre relevé est joint en PDF.',
  thanks: 'Merci !',

  // Sheet
  sendReminder: 'Envoyer un rappel',
  sheetTitle: 'Rappel de paiement',
  sheetTo: 'À {name} · +{phone}',
  preparingPdf: 'Préparation du PDF…',
  pdfReady: 'PDF prêt : {name}',
  pdfFailed: "Le PDF n'a pas pu être créé. Vous pouvez quand même envoyer le rappel sans lui.",
  openChat: 'Ouvrir la discussion WhatsApp',
  chatHint:
    '« Ouvrir la discussion WhatsApp » télécharge le PDF et ouvre la discussion de ce client avec le message. Dans WhatsApp, touchez 📎 (Joindre) → Document et choisissez le PDF téléchargé.',
  chatHintNoPdf: '« Ouvrir la discussion WhatsApp » ouvre la discussion de ce client avec le message.',
  invalidMobile:
    "Ce numéro de mobile ne marche pas sur WhatsApp. Vérifiez l'indicatif du pays et le numéro dans les détails du client.",
  stepMessage: '1. Envoyer le message',
  stepPdf: '2. Envoyer le PDF',
  twoStepHint:
    'WhatsApp perd le message quand il est partagé avec un fichier. Touchez 1 pour ouvrir la discussion de ce client avec le message et envoyez-le, puis revenez et touchez 2 pour envoyer le PDF.',

  // No screen asks for these yet
  shareWithPdf: 'Partager avec le PDF',
  shareHint: 'Choisissez WhatsApp, puis ce client, pour envoyer le PDF.',
};
