export const payNames = {
  cash: 'રોકડ',
  credit: 'ઉધાર',
  online: 'ઑનલાઇન ચુકવણી',
};
