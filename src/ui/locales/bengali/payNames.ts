export const payNames = {
  cash: 'নগদ',
  credit: 'বাকি',
  online: 'অনলাইন পেমেন্ট',
};
