// What the payment screen adds when the bill comes from an online order, and when goods are scanned after it.

import { featureSaid, featureText } from '../featureText.ts';

export const payment = {
  onlineCustomerSuggested: 'Suggested from the order phone · tap to check',
  confirmOnlineCustomer: 'Check the customer first: tap the customer name and confirm it to use points or credit.',
  notOnBill: 'Not on the bill: {name}',
};

export const paymentText = featureText('payment', payment);
export const paymentSaid = featureSaid('payment', payment);
