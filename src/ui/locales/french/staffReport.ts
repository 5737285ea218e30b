export const staffReport = {
  title: 'Rapport détaillé des employés',
  subtitle: 'Chaque employé, jour par jour : factures, types de paiement, remboursements et factures annulées.',

  // Choosing
  from: 'Du',
  to: 'Au',
  employee: 'Employé',
  allStaff: 'Tous les employés',
  show: 'Afficher',
  rangeBackwards: 'La date de fin est avant la date de début.',
  rangeTooLong: 'Choisissez 92 jours au plus.',

  // Columns
  date: 'Date',
  bills: 'Factures',
  items: 'Articles',
  gross: 'Brut',
  discount: 'Remise',
  tax: 'Taxe',
  net: 'Net',
  avgBill: 'Facture moyenne',
  refunds: 'Remboursements',
  refundAmount: 'Montant remboursé',
  cancelled: 'Annulées',
  total: 'Total',

  // Download, and what can go wrong
  download: 'Télécharger',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'Impossible de télécharger le fichier. Réessayez.',
  noBills: 'Aucune facture sur cette période.',
  offline: "Pas d'internet. Ce rapport a besoin d'internet : connectez-vous et réessayez.",
  error: 'Impossible de charger le rapport. Réessayez.',
  retry: 'Réessayer',
};
