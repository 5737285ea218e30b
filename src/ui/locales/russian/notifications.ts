export const notifications = {
  title: 'Уведомления',
  none: 'Новых уведомлений нет',
};
