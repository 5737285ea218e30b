export const payNames = {
  cash: 'Наличные',
  credit: 'В долг',
  online: 'Онлайн-оплата',
};
