export const onlineStoreSettings = {
  osWhatsappHelp: 'Номер WhatsApp вашего магазина (по желанию).',
  osWhatsappPlaceholder: '+{code} номер телефона',
  storeSaveCheckDetails: 'Не удалось сохранить онлайн-магазин. Не хватает части данных. Проверьте их и попробуйте снова.',
  storeLinkTaken: 'Эта ссылка уже занята. Выберите другую.',
  storeSaveFailed: 'Не удалось сохранить настройки онлайн-магазина. Попробуйте снова.',
  failedUpdateSettings: 'Не удалось обновить настройки',
};
