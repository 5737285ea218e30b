export const notifications = {
  title: 'Mga Notification',
  none: 'Walang bagong notification',
};
