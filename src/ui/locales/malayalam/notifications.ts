export const notifications = {
  title: 'അറിയിപ്പുകൾ',
  none: 'പുതിയ അറിയിപ്പുകളില്ല',
};
