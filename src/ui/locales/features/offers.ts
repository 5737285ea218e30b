// Offers that the shop sends to its customers by WhatsApp.

import { featureText } from '../featureText.ts';

export const offers = {
  title: 'WhatsApp offers',
  sendOfferButton: 'Send offer on WhatsApp',

  // Message
  templateLabel: 'Template',
  template: {
    birthday: 'Birthday',
    festival: 'Festival',
    newItems: 'New items',
    custom: 'Custom',
  },
  text: {
    birthday: {
      personal: 'Happy birthday {name}! 🎂 Get 10% off at {shop} till {date}.\n{link}',
    },
    festival: {
      personal: 'Hi {name}, festival greetings from {shop}! 🎉 Enjoy our special offers till {date}.\n{link}',
      general: 'Festival greetings from {shop}! 🎉 Enjoy our special offers till {date}.\n{link}',
    },
    newItems: {
      personal: 'Hi {name}, new items are in at {shop}! ✨ Come and try them before {date}.\n{link}',
      general: 'New items are in at {shop}! ✨ Come and try them before {date}.\n{link}',
    },
  },
  personalLabel: 'Message for one customer (with name)',
  generalLabel: 'Message for Share (no name)',
  placeholdersHint: 'You can use {name}, {shop}, {date} and {link}.',
  validTill: 'Offer valid till',
  addStoreLink: 'Add my store link',
  preview: 'Preview',
  emptyText: 'Please type a message first.',
  tooLong: 'The message is too long ({count} of {max} characters). Please shorten it.',
  generalHasName: 'The Share message goes to many people, so it cannot use {name}. Please remove {name}.',

  // To many at once
  share: 'Share on WhatsApp',
  shareHint: 'You choose chats, a broadcast list, a group or your Status inside WhatsApp. You press send yourself.',
  birthdayNoShare: 'Birthday offers go to one customer at a time – use Birthdays today below.',

  // To one customer
  sendToOne: 'Send to one customer',
  selectedCustomer: 'Selected customer',
  clearSelected: 'Show all',
  search: 'Search…',
  filterAll: 'All with phone',
  filterBirthdays: 'Birthdays today 🎂',
  counts: '{withPhone} with phone · {skipped} skipped (no phone)',
  countsOptedOut: '{count} turned off WhatsApp',
  loadMore: 'Show more',
  send: 'Send ▸',
  skipped: 'skipped',
  optedOut: 'turned off WhatsApp',
  noPhone: '(no phone)',
  openedAt: 'opened {time}',
  openedNote: '"Opened" only means WhatsApp was opened, not that the message was sent.',
  openWhatsApp: 'Open WhatsApp',
  popupBlocked: 'Your browser blocked the new tab. Tap the link to open WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'No customers with a phone number yet.',
  addCustomer: 'Add customer',
  emptyBirthdays: 'No birthdays today.',
  emptySearch: 'No customers match your search.',
  offline: 'No internet. The customer list needs internet; Share on WhatsApp still works.',
  error: 'Could not load customers. Please try again.',
  retry: 'Retry',
};

export const offersText = featureText('offers', offers);
