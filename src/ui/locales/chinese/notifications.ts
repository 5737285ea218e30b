export const notifications = {
  title: '通知',
  none: '没有新通知',
};
