export const payNames = {
  cash: 'रोख',
  credit: 'उधार',
  online: 'ऑनलाइन पेमेंट',
};
