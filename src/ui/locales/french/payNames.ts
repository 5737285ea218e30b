export const payNames = {
  cash: 'Espèces',
  credit: 'Crédit',
  online: 'Paiement en ligne',
};
