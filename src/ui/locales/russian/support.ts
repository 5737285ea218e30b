export const support = {
  title: 'Помощь и поддержка',
  subtitle: 'Вопросы о продажах, принтерах или тарифе? Мы поможем.',
  userGuide: 'Руководство',
  userGuideText: 'Пошаговая помощь по каждому экрану.',
  whatsappButton: 'Поддержка в WhatsApp',
  whatsappHint: 'Откроется WhatsApp, данные магазина уже вписаны. Нажмите в WhatsApp «Отправить» (Send).',

  // Call back
  callBackTitle: 'Заказать звонок',
  callBackText: 'Оставьте номер, и мы вам позвоним.',
  callBackButton: 'Заказать звонок',
  callBackAskOwner: 'Заказать звонок может только владелец.',
  requestSent: 'Запрос отправлен. Мы позвоним вам {bestTime}.',
  alreadyOpen: 'Ваш запрос уже у нас. Мы скоро позвоним.',
  called: 'Мы звонили {date}.',
  closed: 'Ваш последний запрос закрыт {date}.',
  notSetUp: 'Заказать звонок пока нельзя. Напишите в поддержку в WhatsApp.',
  sendFailed: 'Не отправлено. Проверьте интернет и попробуйте снова.',
  loadFailed: 'Не удалось загрузить ваш запрос на звонок.',
  retry: 'Попробовать снова',

  // Inside "We'll call you …"
  time: {
    morning: 'утром',
    afternoon: 'днём',
    evening: 'вечером',
    anytime: 'в любое время',
  },

  // Form
  form: {
    name: 'Ваше имя',
    phone: 'Номер телефона',
    bestTime: 'Когда удобно позвонить',
    topic: 'Тема',
    note: 'Заметка (по желанию)',
    send: 'Отправить запрос',
    sending: 'Отправка…',
    cancel: 'Отмена',
    nameError: 'Введите ваше имя (от 2 до 60 символов).',
    phoneError: 'Введите номер телефона из 6–15 цифр.',
    noteError: 'Заметка — не более 300 символов.',
  },
  timeChoice: {
    morning: 'Утро (9 – 12)',
    afternoon: 'День (12 – 16)',
    evening: 'Вечер (16 – 20)',
    anytime: 'В любое время',
  },
  topic: {
    billing: 'Продажи и счета',
    printer: 'Принтер',
    items: 'Товары',
    reports: 'Отчёты',
    onlineOrders: 'Онлайн-заказы',
    plan: 'Тариф и оплата',
    other: 'Другое',
  },
};
