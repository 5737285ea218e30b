export const notifications = {
  title: 'Notificaciones',
  none: 'No hay notificaciones nuevas',
};
