export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: 'Изменить профиль компании',
  businessName: 'Название компании',
  phone: 'Телефон',
  address: 'Адрес',
  website: 'Сайт',
  taxGstNumber: 'Налоговый номер',
  businessNameRequired: 'Укажите название компании',
  saveChanges: 'Сохранить изменения',
  businessUpdated: 'Профиль компании обновлён',
  failedLoadBusiness: 'Не удалось загрузить профиль компании',
  failedUpdateBusiness: 'Не удалось обновить профиль компании',

  // No screen asks for these yet
  businessProfile: 'Профиль компании',
  loadingProfile: 'Загрузка профиля...',
  profileUpdated: 'Профиль обновлён',
  failedUpdateProfile: 'Не удалось обновить профиль',
  city: 'Город',
};
