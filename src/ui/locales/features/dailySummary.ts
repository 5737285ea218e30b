// The card with yesterday's business on the dashboard.

import { featureText } from '../featureText.ts';

export const dailySummary = {
  title: 'Yesterday at a glance',
  featureName: 'Daily business summary',
  firstDay: 'Your first summary comes tomorrow morning.',
  updated: 'Updated {date}',
  offline: 'No internet. Showing the last summary.',
  error: "Couldn't load the summary. Try again.",
  retry: 'Try again',
};

export const dailySummaryText = featureText('dailySummary', dailySummary);
