// The three payment types that every shop has. Any other type shows the name that the shop gave it.

export const payNames = {
  cash: 'Cash',
  credit: 'Credit',
  online: 'Online Payment',
};
