// The bell of the dashboard.

export const notifications = {
  title: 'Notifications',
  none: 'No new notifications',
};
