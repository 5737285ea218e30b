export const dueReminder = {
  // Message
  title: 'Напоминание об оплате',
  greeting: 'Здравствуйте, {name}!',
  greetingNoName: 'Здравствуйте!',
  billIntro: 'Дружеское напоминание: по вашему счёту есть задолженность.',
  ledgerIntro: 'Дружеское напоминание о вашей задолженности.',
  billNo: 'Номер счёта: {value}',
  invoiceNo: 'Номер счёта-фактуры: {value}',
  date: 'Дата: {value}',
  total: 'Итого: {value}',
  paid: 'Оплачено: {value}',
  due: 'К оплате: {value}',
  balance: 'Задолженность: {value}',
  asOf: 'На дату: {value}',
  payBy: 'Пожалуйста, оплатите до: {value}',
  howToPay: 'Как оплатить: в магазине наличными, через UPI или картой. Если есть вопросы, ответьте на это сообщение.',
  pdfBill: 'Ваш счёт приложен в PDF.',
  pdfStatement: 'Ваша выписка приложена в PDF.',
  thanks: 'Спасибо!',

  // Sheet
  sendReminder: 'Отправить напоминание',
  sheetTitle: 'Напоминание об оплате',
  sheetTo: 'Кому: {name} · +{phone}',
  preparingPdf: 'Готовим PDF…',
  pdfReady: 'PDF готов: {name}',
  pdfFailed: 'Не удалось сделать PDF. Напоминание можно отправить и без него.',
  openChat: 'Открыть чат WhatsApp',
  chatHint:
    '«Открыть чат WhatsApp» скачивает PDF и открывает чат с этим клиентом, сообщение уже написано. В WhatsApp нажмите 📎 (Прикрепить) → Документ и выберите скачанный PDF.',
  chatHintNoPdf: '«Открыть чат WhatsApp» открывает чат с этим клиентом, сообщение уже написано.',
  invalidMobile: 'Этот номер не подходит для WhatsApp. Проверьте код страны и номер в данных клиента.',
  stepMessage: '1. Отправить сообщение',
  stepPdf: '2. Отправить PDF',
  twoStepHint:
    'WhatsApp теряет текст, если отправить его вместе с файлом. Нажмите 1: откроется чат с этим клиентом и готовым сообщением, отправьте его. Затем вернитесь и нажмите 2, чтобы отправить PDF.',

  // No screen asks for these yet
  shareWithPdf: 'Поделиться с PDF',
  shareHint: 'Выберите WhatsApp, затем этого клиента, чтобы отправить PDF.',
};
