export const dailySummary = {
  title: 'El día de ayer de un vistazo',
  featureName: 'Resumen diario del negocio',
  firstDay: 'Su primer resumen llega mañana por la mañana.',
  updated: 'Actualizado {date}',
  offline: 'Sin internet. Se muestra el último resumen.',
  error: 'No se pudo cargar el resumen. Inténtelo de nuevo.',
  retry: 'Reintentar',
};
