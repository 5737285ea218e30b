// Loyalty points of a period.

export const loyaltyReport = {
  title: 'Loyalty report',
  issued: 'Points issued',
  issuedHelp: 'Points customers earned on bills in this period',
  redeemed: 'Points redeemed',
  redeemedHelp: 'Points customers used to pay bills in this period',
  returned: 'Returned by refunds',
  returnedHelp: 'Points given back to customers when a loyalty bill was refunded',
  outstanding: 'Outstanding',
  outstandingHelp: 'Points all customers hold today (1 point = {cur}1)',
  noActivity: 'No loyalty activity',
  periodNote: "Current business. Outstanding is today's total, not limited to the period.",
};
