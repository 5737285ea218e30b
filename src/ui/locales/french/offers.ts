export const offers = {
  title: 'Offres WhatsApp',
  sendOfferButton: "Envoyer l'offre sur WhatsApp",

  // Message
  templateLabel: 'Modèle',
  template: {
    birthday: 'Anniversaire',
    festival: 'Fête',
    newItems: 'Nouveautés',
    custom: 'Personnalisé',
  },
  text: {
    birthday: {
      personal: "Joyeux anniversaire {name} ! 🎂 -10 % chez {shop} jusqu'au {date}.\n{link}",
    },
    festival: {
      personal:
        "Bonjour {name}, {shop} vous souhaite de bonnes fêtes ! 🎉 Profitez de nos offres spéciales jusqu'au {date}.\n{link}",
      general: "{shop} vous souhaite de bonnes fêtes ! 🎉 Profitez de nos offres spéciales jusqu'au {date}.\n{link}",
    },
    newItems: {
      personal: 'Bonjour {name}, du nouveau chez {shop} ! ✨ Venez goûter avant le {date}.\n{link}',
      general: 'Du nouveau chez {shop} ! ✨ Venez goûter avant le {date}.\n{link}',
    },
  },
  personalLabel: 'Message pour un client (avec nom)',
  generalLabel: 'Message à partager (sans nom)',
  placeholdersHint: 'Vous pouvez utiliser {name}, {shop}, {date} et {link}.',
  validTill: "Offre valable jusqu'au",
  addStoreLink: 'Ajouter le lien de ma boutique',
  preview: 'Aperçu',
  emptyText: "Écrivez d'abord un message.",
  tooLong: 'Le message est trop long ({count} caractères sur {max}). Raccourcissez-le.',
  generalHasName: 'Le message à partager va à beaucoup de gens : il ne peut pas utiliser {name}. Retirez {name}.',

  // To many at once
  share: 'Partager sur WhatsApp',
  shareHint:
    "Dans WhatsApp, vous choisissez des discussions, une liste de diffusion, un groupe ou votre statut. C'est vous qui appuyez sur envoyer.",
  birthdayNoShare: "Les offres d'anniversaire vont à un client à la fois – utilisez « Anniversaires du jour » ci-dessous.",

  // To one customer
  sendToOne: 'Envoyer à un client',
  selectedCustomer: 'Client sélectionné',
  clearSelected: 'Tout afficher',
  search: 'Rechercher…',
  filterAll: 'Tous avec téléphone',
  filterBirthdays: 'Anniversaires du jour 🎂',
  counts: '{withPhone} avec téléphone · {skipped} ignorés (sans téléphone)',
  countsOptedOut: '{count} ont désactivé WhatsApp',
  loadMore: 'Afficher plus',
  send: 'Envoyer ▸',
  skipped: 'ignoré',
  optedOut: 'a désactivé WhatsApp',
  noPhone: '(sans téléphone)',
  openedAt: 'ouvert {time}',
  openedNote: '« Ouvert » veut seulement dire que WhatsApp a été ouvert, pas que le message a été envoyé.',
  openWhatsApp: 'Ouvrir WhatsApp',
  popupBlocked: 'Votre navigateur a bloqué le nouvel onglet. Touchez le lien pour ouvrir WhatsApp :',

  // Nobody in the list
  emptyNoPhone: 'Aucun client avec un numéro de téléphone pour le moment.',
  addCustomer: 'Ajouter un client',
  emptyBirthdays: "Aucun anniversaire aujourd'hui.",
  emptySearch: 'Aucun client ne correspond à votre recherche.',
  offline: "Pas d'internet. La liste des clients a besoin d'internet ; « Partager sur WhatsApp » marche toujours.",
  error: 'Impossible de charger les clients. Réessayez.',
  retry: 'Réessayer',
};
