export const payNames = {
  cash: 'Efectivo',
  credit: 'Crédito',
  online: 'Pago en línea',
};
