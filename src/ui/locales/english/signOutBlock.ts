// Held bills live on this computer only: whoever signs out leaves them to the next one.

export const signOutBlock = {
  title: 'Bills are still open',
  text: "You have {count} held bills. Finish them, or log out: they stay here for the shop's next cashier.",
  textOne: "You have 1 held bill. Finish it, or log out: it stays here for the shop's next cashier.",
  open: 'Open held bills',
  otherBusiness: 'Some of them are in another business of this account. Switch business to see them.',
};
