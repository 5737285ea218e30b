export const reorder = {
  title: 'Lista inteligente de compras',
  subtitle: 'Qué comprar antes de que se agote, según sus últimos {days} días de ventas.',

  // List
  colItem: 'Artículo',
  colStock: 'Existencias',
  colPerDay: 'Ventas / día',
  colLasts: 'Duran',
  colBuy: 'Comprar',
  colCost: 'Costo aprox.',
  total: 'Total',
  lastsDays: '{n} días',
  lastsOneDay: '1 día',
  lastsNone: '—',
  notEnoughSalesTag: 'Pocas ventas',

  // Why an item is on it
  why: '¿Por qué?',
  whyLow:
    'Se venden unos {perDay} al día. Los {stock} que quedan duran unos {days} días. Compre {buy} para cubrir {total} días ({lead} hasta la entrega + {cover} + {safety} extra).',
  whyLowNoDays:
    'Se venden unos {perDay} al día. Compre {buy} para cubrir {total} días ({lead} hasta la entrega + {cover} + {safety} extra).',
  whyNoSales:
    'Sin ventas en los últimos {window} días, pero las existencias ({stock}) están en su nivel de alerta {alert} o por debajo. Compre {buy} para volver a 2 × el nivel de alerta.',
  whyNotEnough:
    'Solo se vendió {count} veces en los últimos {window} días, así que es una estimación aproximada. Las existencias ({stock}) son bajas. Compre {buy}.',

  // Around the list
  refresh: 'Actualizar',
  updated: 'Actualizado {time}',
  print: 'Imprimir',
  share: 'Compartir en WhatsApp',
  shareTitle: 'Lista de compras',
  nothing: 'Todo con stock. Nada que comprar hoy.',
  littleHistory: 'Aún hay pocas ventas. La lista mejora después de 2–4 semanas de facturas.',
  limits: 'No tiene en cuenta días sin existencias, temporadas, tamaños de paquete ni vencimientos.',
  stockOff: 'Active el control de existencias para tener una lista de compras.',
  openSettings: 'Abrir ajustes',
  offline: 'Sin internet. La lista de compras necesita internet; conéctese e inténtelo de nuevo.',
  error: 'No se pudo cargar la lista de compras. Inténtelo de nuevo.',
  retry: 'Reintentar',

  // Reorder settings
  settings: 'Ajustes',
  settingsTitle: 'Ajustes de compra',
  windowDays: 'Ventas a tener en cuenta',
  windowOption: 'Últimos {n} días',
  leadDays: 'Días hasta que llega la mercancía',
  coverDays: 'Días a cubrir con la compra',
  safetyDays: 'Días extra (seguridad)',
  save: 'Guardar',
  cancel: 'Cancelar',
  saved: 'Ajustes de compra guardados.',
  badWindow: 'El período de ventas debe ser de 14, 28 o 56 días.',
  badLead: 'Los días hasta la entrega deben ser de 0 a 30.',
  badCover: 'Los días a cubrir deben ser de 1 a 60.',
  badSafety: 'Los días extra deben ser de 0 a 14.',
};
