export const loyaltySettings = {
  loyaltySettings: 'Paramètres de fidélité',
  loyaltyPercentage: 'Pourcentage de fidélité',
  loyaltyPercentageHelp: "Part du montant de l'achat versée en points sur le compte du client",
  loyaltyUpdated: 'Paramètres de fidélité mis à jour avec succès',
  failedLoadLoyalty: 'Échec du chargement des paramètres de fidélité',
  failedUpdateLoyalty: 'Échec de la mise à jour des paramètres de fidélité',
};
