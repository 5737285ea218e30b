export const notifications = {
  title: 'Notifications',
  none: 'Aucune nouvelle notification',
};
