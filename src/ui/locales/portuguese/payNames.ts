export const payNames = {
  cash: 'Dinheiro',
  credit: 'Crédito',
  online: 'Pagamento online',
};
