// The texts about items that are not uploaded at a sign-out, at a switch of business or when the program closes, and about a
// sign-in on another device. Worker and pages share this table; a page shows the translation where there is one.

export const HandoverText = Object.freeze({
  title: 'Items not uploaded',
  switchMessage: (business: string) => `This computer has items from ${business} that have not uploaded yet.`,
  signOutMessage: (business: string) => `These items from ${business} have not uploaded yet.`,
  bills: (n: number) => `Bills: ${n}`,
  cash: (n: number) => `Cash entries: ${n}`,
  others: (n: number) => `Other items: ${n}`,
  uploadNow: 'Upload now',
  discardContinue: 'Discard and continue',
  discardSignOut: 'Discard and sign out',
  cancel: 'Cancel',
  confirmTitle: 'Discard these items?',
  confirmMessage: (business: string) =>
    `These items from ${business} will be deleted from this computer and will never upload. This cannot be undone.`,
  exported: (file: string) => `A copy is saved at ${file}`,
  exportFailed: 'The copy could not be saved. Nothing was deleted.',
  discard: 'Discard',
  working: 'Please wait…',
  left: 'Some items did not upload. Check the internet and try again, or fix them in Sync problems.',
  tryAgain: 'Try again',
  fixInSync: 'Fix in Sync problems',
  signInAs: (business: string) => `To upload the items of ${business}, sign in with the account that made them.`,
  anotherBusiness: 'another business',
  thisBusiness: 'this business',
  switchBlocked: (n: number) =>
    n === 1
      ? '1 item of this business has not uploaded yet. Switch after it uploads. If it needs your attention, fix it in Sync problems.'
      : `${n} items of this business have not uploaded yet. Switch after they upload. Any that need your attention are fixed in Sync problems.`,
  elsewhereTitle: 'You were signed out',
  elsewhereMessage: 'Your account was signed in on another device. Your saved bills are kept and upload after you sign in again.',
  signInAgain: 'Sign in again',
  closeWarning: (n: number) =>
    `${n === 1 ? '1 item is' : `${n} items are`} not uploaded yet. They stay safe on this computer and upload the next time the app is open and online.`,
});
