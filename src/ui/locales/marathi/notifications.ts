export const notifications = {
  title: 'सूचना',
  none: 'नवीन सूचना नाहीत',
};
