// The bell of the dashboard.

import { featureText } from '../featureText.ts';

export const notifications = {
  title: 'Notifications',
  none: 'No new notifications',
};

export const notificationsText = featureText('notifications', notifications);
