export const notifications = {
  title: 'Notificações',
  none: 'Sem notificações novas',
};
