export const offers = {
  title: 'Предложения в WhatsApp',
  sendOfferButton: 'Отправить предложение в WhatsApp',

  // Message
  templateLabel: 'Шаблон',
  template: {
    birthday: 'День рождения',
    festival: 'Праздник',
    newItems: 'Новинки',
    custom: 'Своё',
  },
  text: {
    birthday: {
      personal: 'С днём рождения, {name}! 🎂 Скидка 10% в {shop} до {date}.\n{link}',
    },
    festival: {
      personal: 'Здравствуйте, {name}! {shop} поздравляет с праздником! 🎉 Специальные предложения до {date}.\n{link}',
      general: '{shop} поздравляет с праздником! 🎉 Специальные предложения до {date}.\n{link}',
    },
    newItems: {
      personal: 'Здравствуйте, {name}! В {shop} новинки! ✨ Приходите попробовать до {date}.\n{link}',
      general: 'В {shop} новинки! ✨ Приходите попробовать до {date}.\n{link}',
    },
  },
  personalLabel: 'Сообщение одному клиенту (с именем)',
  generalLabel: 'Сообщение для рассылки (без имени)',
  placeholdersHint: 'Можно использовать {name}, {shop}, {date} и {link}.',
  validTill: 'Предложение действует до',
  addStoreLink: 'Добавить ссылку на мой магазин',
  preview: 'Предпросмотр',
  emptyText: 'Сначала напишите сообщение.',
  tooLong: 'Сообщение слишком длинное ({count} из {max} символов). Сократите его.',
  generalHasName: 'Сообщение для рассылки уходит многим людям, поэтому в нём нельзя {name}. Удалите {name}.',

  // To many at once
  share: 'Поделиться в WhatsApp',
  shareHint: 'Чаты, список рассылки, группу или свой статус вы выбираете в WhatsApp. Кнопку отправки нажимаете сами.',
  birthdayNoShare: 'Поздравления с днём рождения отправляются по одному клиенту — используйте «Дни рождения сегодня» ниже.',

  // To one customer
  sendToOne: 'Отправить одному клиенту',
  selectedCustomer: 'Выбранный клиент',
  clearSelected: 'Показать всех',
  search: 'Поиск…',
  filterAll: 'Все с телефоном',
  filterBirthdays: 'Дни рождения сегодня 🎂',
  counts: 'С телефоном: {withPhone} · пропущено (нет телефона): {skipped}',
  countsOptedOut: 'отключили WhatsApp: {count}',
  loadMore: 'Показать ещё',
  send: 'Отправить ▸',
  skipped: 'пропущен',
  optedOut: 'отключил(а) WhatsApp',
  noPhone: '(нет телефона)',
  openedAt: 'открыто {time}',
  openedNote: '«Открыто» значит только, что открылся WhatsApp, а не что сообщение отправлено.',
  openWhatsApp: 'Открыть WhatsApp',
  popupBlocked: 'Браузер закрыл новую вкладку. Нажмите на ссылку, чтобы открыть WhatsApp:',

  // Nobody in the list
  emptyNoPhone: 'Клиентов с номером телефона пока нет.',
  addCustomer: 'Добавить клиента',
  emptyBirthdays: 'Сегодня дней рождения нет.',
  emptySearch: 'По вашему запросу клиентов нет.',
  offline: 'Нет интернета. Списку клиентов нужен интернет, но «Поделиться в WhatsApp» работает.',
  error: 'Не удалось загрузить клиентов. Попробуйте снова.',
  retry: 'Повторить',
};
