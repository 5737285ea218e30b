export const offers = {
  title: 'Ofertas por WhatsApp',
  sendOfferButton: 'Enviar oferta por WhatsApp',

  // Message
  templateLabel: 'Plantilla',
  template: {
    birthday: 'Cumpleaños',
    festival: 'Fiestas',
    newItems: 'Novedades',
    custom: 'Personalizado',
  },
  text: {
    birthday: {
      personal: '¡Feliz cumpleaños, {name}! 🎂 10% de descuento en {shop} hasta el {date}.\n{link}',
    },
    festival: {
      personal:
        'Hola {name}, ¡felices fiestas de parte de {shop}! 🎉 Disfrute nuestras ofertas especiales hasta el {date}.\n{link}',
      general: '¡Felices fiestas de parte de {shop}! 🎉 Disfrute nuestras ofertas especiales hasta el {date}.\n{link}',
    },
    newItems: {
      personal: 'Hola {name}, ¡hay novedades en {shop}! ✨ Venga a probarlas antes del {date}.\n{link}',
      general: '¡Hay novedades en {shop}! ✨ Venga a probarlas antes del {date}.\n{link}',
    },
  },
  personalLabel: 'Mensaje para un cliente (con nombre)',
  generalLabel: 'Mensaje para compartir (sin nombre)',
  placeholdersHint: 'Puede usar {name}, {shop}, {date} y {link}.',
  validTill: 'Oferta válida hasta',
  addStoreLink: 'Añadir el enlace de mi tienda',
  preview: 'Vista previa',
  emptyText: 'Escriba primero un mensaje.',
  tooLong: 'El mensaje es demasiado largo ({count} de {max} caracteres). Acórtelo.',
  generalHasName: 'El mensaje para compartir llega a muchas personas, así que no puede usar {name}. Quite {name}.',

  // To many at once
  share: 'Compartir en WhatsApp',
  shareHint: 'Usted elige chats, una lista de difusión, un grupo o su Estado en WhatsApp. Usted mismo pulsa enviar.',
  birthdayNoShare: 'Las ofertas de cumpleaños van a un cliente a la vez – use Cumpleaños de hoy abajo.',

  // To one customer
  sendToOne: 'Enviar a un cliente',
  selectedCustomer: 'Cliente seleccionado',
  clearSelected: 'Mostrar todos',
  search: 'Buscar…',
  filterAll: 'Todos con teléfono',
  filterBirthdays: 'Cumpleaños de hoy 🎂',
  counts: '{withPhone} con teléfono · {skipped} omitidos (sin teléfono)',
  countsOptedOut: '{count} desactivaron WhatsApp',
  loadMore: 'Mostrar más',
  send: 'Enviar ▸',
  skipped: 'omitido',
  optedOut: 'desactivó WhatsApp',
  noPhone: '(sin teléfono)',
  openedAt: 'abierto {time}',
  openedNote: '"Abierto" solo significa que se abrió WhatsApp, no que se envió el mensaje.',
  openWhatsApp: 'Abrir WhatsApp',
  popupBlocked: 'Su navegador bloqueó la pestaña nueva. Toque el enlace para abrir WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'Aún no hay clientes con número de teléfono.',
  addCustomer: 'Añadir cliente',
  emptyBirthdays: 'Hoy no hay cumpleaños.',
  emptySearch: 'Ningún cliente coincide con la búsqueda.',
  offline: 'Sin internet. La lista de clientes necesita internet; Compartir en WhatsApp sigue funcionando.',
  error: 'No se pudieron cargar los clientes. Inténtelo de nuevo.',
  retry: 'Reintentar',
};
