// What to buy before it runs out, and why the list says so.

import { featureSaid, featureText } from '../featureText.ts';

export const reorder = {
  title: 'Smart reorder list',
  subtitle: 'What to buy before it runs out, from your last {days} days of sales.',

  // List
  colItem: 'Item',
  colStock: 'In stock',
  colPerDay: 'Sells / day',
  colLasts: 'Lasts',
  colBuy: 'Buy',
  colCost: 'Est. cost',
  total: 'Total',
  lastsDays: '{n} days',
  lastsOneDay: '1 day',
  lastsNone: '—',
  notEnoughSalesTag: 'Not enough sales',

  // Why an item is on it
  why: 'Why?',
  whyLow:
    'Sells about {perDay} a day. {stock} left lasts about {days} days. Buy {buy} to cover {total} days ({lead} to arrive + {cover} + {safety} extra).',
  whyLowNoDays: 'Sells about {perDay} a day. Buy {buy} to cover {total} days ({lead} to arrive + {cover} + {safety} extra).',
  whyNoSales:
    'No sales in the last {window} days, but stock {stock} is at or below your alert level {alert}. Buy {buy} to get back to 2 × the alert level.',
  whyNotEnough: 'Sold only {count} times in the last {window} days, so this is a rough guess. Stock {stock} is low. Buy {buy}.',

  // Around the list
  refresh: 'Refresh',
  updated: 'Updated {time}',
  print: 'Print',
  share: 'Share on WhatsApp',
  shareTitle: 'Reorder list',
  nothing: 'All stocked up. Nothing to reorder today.',
  littleHistory: 'Not enough sales yet. The list gets better after 2–4 weeks of bills.',
  limits: "It can't see out-of-stock days, seasons, pack sizes or expiry.",
  stockOff: 'Turn on stock tracking to get a reorder list.',
  openSettings: 'Open settings',
  offline: 'No internet. The reorder list needs internet; connect and try again.',
  error: "Couldn't load the reorder list. Try again.",
  retry: 'Try again',

  // Reorder settings
  settings: 'Settings',
  settingsTitle: 'Reorder settings',
  windowDays: 'Sales to look at',
  windowOption: 'Last {n} days',
  leadDays: 'Days for stock to arrive',
  coverDays: 'Days to buy for',
  safetyDays: 'Extra days (safety)',
  save: 'Save',
  cancel: 'Cancel',
  saved: 'Reorder settings saved.',
  badWindow: 'Sales window must be 14, 28 or 56 days.',
  badLead: 'Days to arrive must be 0 to 30.',
  badCover: 'Days to cover must be 1 to 60.',
  badSafety: 'Extra days must be 0 to 14.',
};

export const reorderSaid = featureSaid('reorder', reorder);
export const reorderText = featureText('reorder', reorder);
