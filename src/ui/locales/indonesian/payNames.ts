/**
 * Indonesian names for three ways to pay, looked up by the keys cash, credit and online.
 */
export const payNames = {
  cash: 'Tunai',
  credit: 'Utang',
  online: 'Pembayaran Online',
};
