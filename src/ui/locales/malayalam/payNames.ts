export const payNames = {
  cash: 'കാഷ്',
  credit: 'കടം',
  online: 'ഓൺലൈൻ പേയ്‌മെന്റ്',
};
