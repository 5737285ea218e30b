export const notifications = {
  title: 'الإشعارات',
  none: 'لا توجد إشعارات جديدة',
};
