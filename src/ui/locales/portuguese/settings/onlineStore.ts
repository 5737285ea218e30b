export const onlineStoreSettings = {
  osWhatsappHelp: 'O número de WhatsApp da sua loja (opcional).',
  osWhatsappPlaceholder: '+{code} número de telemóvel',
  storeSaveCheckDetails: 'Não foi possível guardar a loja online. Faltam alguns dados da loja. Verifique-os e tente novamente.',
  storeLinkTaken: 'Esta ligação de loja já está ocupada. Escolha outra.',
  storeSaveFailed: 'Não foi possível guardar as definições da loja online. Tente novamente.',
  failedUpdateSettings: 'Falha ao atualizar as definições',
};
