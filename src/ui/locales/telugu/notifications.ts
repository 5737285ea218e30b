export const notifications = {
  title: 'నోటిఫికేషన్‌లు',
  none: 'కొత్త నోటిఫికేషన్‌లు లేవు',
};
