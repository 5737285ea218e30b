export const reorder = {
  title: 'Liste de réassort intelligente',
  subtitle: "Quoi acheter avant la rupture, d'après vos ventes des {days} derniers jours.",

  // List
  colItem: 'Article',
  colStock: 'En stock',
  colPerDay: 'Vendu / jour',
  colLasts: 'Tient',
  colBuy: 'Acheter',
  colCost: 'Coût est.',
  total: 'Total',
  lastsDays: '{n} jours',
  lastsOneDay: '1 jour',
  lastsNone: '—',
  notEnoughSalesTag: 'Pas assez de ventes',

  // Why an item is on it
  why: 'Pourquoi ?',
  whyLow:
    'Environ {perDay} vendus par jour. Il en reste {stock}, de quoi tenir environ {days} jours. Achetez {buy} pour tenir {total} jours ({lead} de livraison + {cover} + {safety} de marge).',
  whyLowNoDays:
    'Environ {perDay} vendus par jour. Achetez {buy} pour tenir {total} jours ({lead} de livraison + {cover} + {safety} de marge).',
  whyNoSales:
    "Aucune vente sur les {window} derniers jours, mais le stock {stock} est au niveau d'alerte {alert} ou en dessous. Achetez {buy} pour revenir à 2 × le niveau d'alerte.",
  whyNotEnough:
    "Vendu seulement {count} fois sur les {window} derniers jours : c'est une estimation. Le stock {stock} est faible. Achetez {buy}.",

  // Around the list
  refresh: 'Actualiser',
  updated: 'Mis à jour : {time}',
  print: 'Imprimer',
  share: 'Partager sur WhatsApp',
  shareTitle: 'Liste de réassort',
  nothing: "Tout est en stock. Rien à racheter aujourd'hui.",
  littleHistory: "Pas encore assez de ventes. La liste s'améliore après 2–4 semaines de factures.",
  limits: 'La liste ne voit pas les jours de rupture, les saisons, la taille des lots ni les dates de péremption.',
  stockOff: 'Activez le suivi du stock pour avoir une liste de réassort.',
  openSettings: 'Ouvrir les paramètres',
  offline: "Pas d'internet. La liste de réassort a besoin d'internet : connectez-vous et réessayez.",
  error: 'Impossible de charger la liste de réassort. Réessayez.',
  retry: 'Réessayer',

  // Reorder settings
  settings: 'Paramètres',
  settingsTitle: 'Paramètres de réassort',
  windowDays: 'Ventes à prendre en compte',
  windowOption: '{n} derniers jours',
  leadDays: 'Jours de livraison du stock',
  coverDays: 'Jours à couvrir',
  safetyDays: 'Jours de marge (sécurité)',
  save: 'Enregistrer',
  cancel: 'Annuler',
  saved: 'Paramètres de réassort enregistrés.',
  badWindow: 'La période de ventes doit être de 14, 28 ou 56 jours.',
  badLead: 'Les jours de livraison doivent être entre 0 et 30.',
  badCover: 'Les jours à couvrir doivent être entre 1 et 60.',
  badSafety: 'Les jours de marge doivent être entre 0 et 14.',
};
