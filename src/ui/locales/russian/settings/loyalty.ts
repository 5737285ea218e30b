export const loyaltySettings = {
  loyaltySettings: 'Настройки лояльности',
  loyaltyPercentage: 'Процент лояльности',
  loyaltyPercentageHelp: 'Какой процент от суммы покупки начислять клиенту баллами',
  loyaltyUpdated: 'Настройки лояльности обновлены',
  failedLoadLoyalty: 'Не удалось загрузить настройки лояльности',
  failedUpdateLoyalty: 'Не удалось обновить настройки лояльности',
};
