export const loyaltySettings = {
  loyaltySettings: 'Definições de Fidelidade',
  loyaltyPercentage: 'Percentagem de Fidelidade',
  loyaltyPercentageHelp: 'Percentagem do montante da compra creditada nos pontos do cliente',
  loyaltyUpdated: 'Definições de fidelidade atualizadas com sucesso',
  failedLoadLoyalty: 'Falha ao carregar as definições de fidelidade',
  failedUpdateLoyalty: 'Falha ao atualizar as definições de fidelidade',
};
