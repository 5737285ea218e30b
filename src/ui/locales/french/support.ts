export const support = {
  title: 'Aide et assistance',
  subtitle: 'Des questions sur la facturation, les imprimantes ou votre abonnement ? Nous sommes là pour vous aider.',
  userGuide: "Guide d'utilisation",
  userGuideText: "De l'aide pas à pas pour chaque écran.",
  whatsappButton: 'Assistance WhatsApp',
  whatsappHint: 'Ouvre WhatsApp avec les informations de votre boutique déjà remplies. Appuyez sur Envoyer dans WhatsApp.',

  // Call back
  callBackTitle: 'Demander à être rappelé',
  callBackText: 'Laissez votre numéro et nous vous appellerons.',
  callBackButton: 'Demander à être rappelé',
  callBackAskOwner: 'Seul le propriétaire peut demander à être rappelé.',
  requestSent: 'Demande envoyée. Nous vous appellerons {bestTime}.',
  alreadyOpen: 'Nous avons déjà votre demande. Nous vous appellerons bientôt.',
  called: 'Appelé le {date}.',
  closed: 'Votre dernière demande a été fermée le {date}.',
  notSetUp: "Le rappel par téléphone n'est pas encore disponible. Utilisez l'assistance WhatsApp.",
  sendFailed: 'Non envoyé. Vérifiez votre connexion et réessayez.',
  loadFailed: 'Impossible de charger votre demande de rappel.',
  retry: 'Réessayer',

  // Inside "We'll call you …"
  time: {
    morning: 'le matin',
    afternoon: 'l’après-midi',
    evening: 'le soir',
    anytime: 'à tout moment',
  },

  // Form
  form: {
    name: 'Votre nom',
    phone: 'Numéro de téléphone',
    bestTime: 'Meilleur moment pour appeler',
    topic: 'Sujet',
    note: 'Note (facultatif)',
    send: 'Envoyer la demande',
    sending: 'Envoi…',
    cancel: 'Annuler',
    nameError: 'Saisissez votre nom (2 à 60 caractères).',
    phoneError: 'Saisissez un numéro de téléphone de 6 à 15 chiffres.',
    noteError: 'La note peut avoir 300 caractères au plus.',
  },
  timeChoice: {
    morning: 'Matin (9 h – 12 h)',
    afternoon: 'Après-midi (12 h – 16 h)',
    evening: 'Soir (16 h – 20 h)',
    anytime: 'À toute heure',
  },
  topic: {
    billing: 'Facturation',
    printer: 'Imprimante',
    items: 'Articles',
    reports: 'Rapports',
    onlineOrders: 'Commandes en ligne',
    plan: 'Abonnement et paiement',
    other: 'Autre chose',
  },
};
