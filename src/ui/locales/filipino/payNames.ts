export const payNames = {
  cash: 'Cash',
  credit: 'Utang',
  online: 'Online na Bayad',
};
