export const payNames = {
  cash: 'نقدًا',
  credit: 'آجل',
  online: 'دفع إلكتروني',
};
