// Help and support, with the form that asks for a call.

import { featureText } from '../featureText.ts';

export const support = {
  title: 'Help & support',
  subtitle: 'Questions about billing, printers or your plan? We are here to help.',
  userGuide: 'User guide',
  userGuideText: 'Step-by-step help for every screen.',
  whatsappButton: 'WhatsApp support',
  whatsappHint: 'Opens WhatsApp with your shop details filled in. Press Send in WhatsApp.',

  // Call back
  callBackTitle: 'Request a call back',
  callBackText: 'Leave your number and we will call you.',
  callBackButton: 'Request a call back',
  callBackAskOwner: 'Only the owner can request a call back.',
  requestSent: "Request sent. We'll call you {bestTime}.",
  alreadyOpen: "We already have your request. We'll call you soon.",
  called: 'Called on {date}.',
  closed: 'Your last request was closed on {date}.',
  notSetUp: 'Call back is not available yet. Please use WhatsApp support.',
  sendFailed: 'Not sent. Check your internet and try again.',
  loadFailed: 'Could not load your call-back request.',
  retry: 'Try again',

  // Inside "We'll call you …"
  time: {
    morning: 'in the morning',
    afternoon: 'in the afternoon',
    evening: 'in the evening',
    anytime: 'any time',
  },

  // Form
  form: {
    name: 'Your name',
    phone: 'Phone number',
    bestTime: 'Best time to call',
    topic: 'Topic',
    note: 'Note (optional)',
    send: 'Send request',
    sending: 'Sending…',
    cancel: 'Cancel',
    nameError: 'Please enter your name (2 to 60 characters).',
    phoneError: 'Please enter a phone number with 6 to 15 digits.',
    noteError: 'The note can have at most 300 characters.',
  },
  timeChoice: {
    morning: 'Morning (9 am – 12 pm)',
    afternoon: 'Afternoon (12 – 4 pm)',
    evening: 'Evening (4 – 8 pm)',
    anytime: 'Any time',
  },
  topic: {
    billing: 'Billing',
    printer: 'Printer',
    items: 'Items',
    reports: 'Reports',
    onlineOrders: 'Online orders',
    plan: 'Plan and payment',
    other: 'Something else',
  },
};

export const supportText = featureText('support', support);
