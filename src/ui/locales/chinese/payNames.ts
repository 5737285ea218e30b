export const payNames = {
  cash: '现金',
  credit: '赊账',
  online: '在线支付',
};
