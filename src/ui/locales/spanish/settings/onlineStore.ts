export const onlineStoreSettings = {
  osWhatsappHelp: 'El número de WhatsApp de su tienda (opcional).',
  osWhatsappPlaceholder: '+{code} número de móvil',
  storeSaveCheckDetails:
    'No se pudo guardar la tienda en línea. Faltan algunos datos de la tienda. Revísalos e inténtalo de nuevo.',
  storeLinkTaken: 'Este enlace de tienda ya está en uso. Elige otro.',
  storeSaveFailed: 'No se pudieron guardar los ajustes de la tienda en línea. Inténtalo de nuevo.',
  failedUpdateSettings: 'Error al actualizar los ajustes',
};
