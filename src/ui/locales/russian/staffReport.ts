export const staffReport = {
  title: 'Подробный отчёт по сотрудникам',
  subtitle: 'Каждый сотрудник по дням: чеки, способы оплаты, возвраты и отменённые чеки.',

  // Choosing
  from: 'С',
  to: 'По',
  employee: 'Сотрудник',
  allStaff: 'Все сотрудники',
  show: 'Показать',
  rangeBackwards: 'Конечная дата раньше начальной.',
  rangeTooLong: 'Выберите не больше 92 дней.',

  // Columns
  date: 'Дата',
  bills: 'Чеки',
  items: 'Товары',
  gross: 'Брутто',
  discount: 'Скидка',
  tax: 'Налог',
  net: 'Нетто',
  avgBill: 'Средний чек',
  refunds: 'Возвраты',
  refundAmount: 'Сумма возвратов',
  cancelled: 'Отменено',
  total: 'Итого',

  // Download, and what can go wrong
  download: 'Скачать',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'Не удалось скачать файл. Попробуйте ещё раз.',
  noBills: 'За этот период чеков нет.',
  offline: 'Нет интернета. Этому отчёту нужен интернет: подключитесь и попробуйте снова.',
  error: 'Не удалось загрузить отчёт. Попробуйте ещё раз.',
  retry: 'Попробовать снова',
};
