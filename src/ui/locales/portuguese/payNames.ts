export const payNames = {
  cash: 'Dinheiro',
  credit: 'Fiado',
  online: 'Pagamento online',
};
