// Items that have not uploaded stand in the way of a sign-in, a sign-out or a switch. The data worker knows these words in English
// only. Translations begin with the shop's name: no language then has to bend it.

import { featureText } from '../featureText.ts';

export const handover = {
  title: 'Items not uploaded',

  // What waits, and why it matters now; {problems} is the name of the window
  switchMessage: 'This computer has items from {business} that have not uploaded yet.',
  signOutMessage: 'These items from {business} have not uploaded yet.',
  switchBlocked:
    '{count} items of this business have not uploaded yet. Switch after they upload. Any that need your attention are fixed in {problems}.',
  switchBlockedOne:
    '1 item of this business has not uploaded yet. Switch after it uploads. If it needs your attention, fix it in {problems}.',
  signInAs: 'To upload the items of {business}, sign in with the account that made them.',
  left: 'Some items did not upload. Check the internet and try again, or fix them in {problems}.',
  bills: 'Bills: {count}',
  cash: 'Cash entries: {count}',
  others: 'Other items: {count}',
  thisBusiness: 'this business',
  anotherBusiness: 'another business',

  // What can be done
  uploadNow: 'Upload now',
  tryAgain: 'Try again',
  export: 'Export',
  fixInSync: 'Fix in {problems}',
  discardContinue: 'Discard and continue',
  discardSignOut: 'Discard and sign out',
  confirmMessage: 'These items from {business} will be deleted from this computer and will never upload. This cannot be undone.',
  discard: 'Discard',

  // What came of it
  exported: 'A copy is saved at {file}',
  exportFailed: 'The copy could not be saved. Nothing was deleted.',
  working: 'Please wait…',
};

export const handoverText = featureText('handover', handover);
