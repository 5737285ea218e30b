// Held bills live on this computer only: whoever signs out must deal with them first.

export const signOutBlock = {
  title: 'Clear held bills first',
  text: 'You have {count} held bills. Complete or delete them before you sign out.',
  textOne: 'You have 1 held bill. Complete or delete it before you sign out.',
  open: 'Open held bills',
  otherBusiness: 'Some of them are in another business of this account. Switch business to see them.',
};
