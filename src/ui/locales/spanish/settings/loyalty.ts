export const loyaltySettings = {
  loyaltySettings: 'Ajustes de fidelidad',
  loyaltyPercentage: 'Porcentaje de fidelidad',
  loyaltyPercentageHelp: 'Porcentaje del importe de la compra que se abona a los puntos del cliente',
  loyaltyUpdated: 'Ajustes de fidelidad actualizados correctamente',
  failedLoadLoyalty: 'Error al cargar los ajustes de fidelidad',
  failedUpdateLoyalty: 'Error al actualizar los ajustes de fidelidad',
};
