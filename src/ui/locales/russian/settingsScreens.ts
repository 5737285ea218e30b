export const settingsScreens = {
  // Saving
  saved: 'Сохранено',
  saveFailed: 'Не удалось сохранить. Попробуйте снова.',
  viewOnly: 'Только просмотр. Чтобы менять эти настройки, нужно разрешение.',
  notReady: 'Сервер этого магазина ещё не обновлён, поэтому общие настройки компании не сохраняются. Обратитесь в поддержку.',
  saveTexts: 'Сохранить тексты',
  textsUnsaved: 'Есть несохранённый текст. Нажмите «Сохранить тексты».',
  switchesSaveAtOnce: 'Переключатели сохраняются сразу. Для текстовых полей нажмите «Сохранить тексты».',

  // Whose setting it is
  thisDeviceTitle: 'Это устройство',
  thisDeviceHelp: 'Сохраняется только в этом браузере. У каждого устройства свой выбор.',
  wholeBusinessTitle: 'Вся компания',
  wholeBusinessHelp: 'Сохраняется онлайн: на всех телефонах, планшетах и в веб-POS.',
  wholeBusinessLocked: 'Общие настройки компании могут менять только те, кому разрешено менять настройки.',

  // General settings
  cardMoneyDates: 'Деньги и даты',
  cardReceiptPrefix: 'Префикс номера чека',
  cardRoundOff: 'Округление счёта',
  cardNotification: 'Уведомления',
  cardFeatures: 'Функции',
  cardStock: 'Запасы',
  savePrefix: 'Сохранить префикс',

  // Receipt settings
  cardTitle: 'Заголовок счёта',
  cardLogo: 'Логотип',
  logoHelp: 'Печатается вверху каждого счёта. Чтобы загрузить или убрать, нужен интернет.',
  logoUpload: 'Загрузить логотип',
  logoRemove: 'Убрать логотип',
  logoNone: 'Логотипа пока нет',
  logoOffline: 'Нет связи. Подключитесь к интернету, чтобы сменить логотип.',
  logoUploaded: 'Логотип сохранён',
  logoRemoved: 'Логотип убран',
  cardBusiness: 'Данные компании',
  cardOrder: 'Заказ',
  cardCustomer: 'Данные клиента',
  cardItems: 'В счёте',
  itemCode: 'Код товара',
  itemCodeHelp: 'Печатать код товара (SKU) под каждым товаром.',
  balanceAmount: 'Сумма долга',
  balanceAmountHelp: 'Печатать в конце счёта, сколько клиент ещё должен.',
  cardCashier: 'Кассир',
  cardFooter: 'Низ чека',
  termsTitle: 'Условия продажи',

  // Printers
  printerHint: 'Ширина бумаги, копии, шаблон и принтер задаются в разделе «Принтеры».',
  openPrinters: 'Открыть «Принтеры»',
  previewTitle: 'Предпросмотр',
  saveSpacing: 'Сохранить отступы',
  printerEndLines: 'Пустые строки в конце',
  printerEndLinesHelp:
    'Пустые строки после каждого счёта с этого устройства (счёт, повторная и пробная печать), чтобы бумага отрывалась ниже текста. Добавляются к строкам, заданным в разделе «Чек».',
  contentHint: 'Что печатается в счёте (логотип, компания, клиент, низ чека, условия), задаётся в разделе «Чек».',
  openReceipt: 'Открыть «Чек»',

  // Sales screen and sale completed screen
  salesLayout: 'Вид экрана продаж',
  salesLayoutHelp: '«Плитки» показывают товары плитками, «Списком» — таблицей, как на кассе. Одинаково для всего магазина.',
  sizeSmall: 'Маленькие',
  sizeMedium: 'Средние',
  sizeLarge: 'Большие',
  design1: 'Классический',
  design2: 'Элегантный',
  design3: 'Тёмный',
  design4: 'Праздничный',
  design5: 'Две панели',
  changeDueToast: 'Небольшое окно в углу',
  toastCorner: 'Место уведомления',
  toastCornerHelp: 'В каком углу этого экрана показывать сдачу.',

  // Compulsory codes of an item
  barcodeRequired: 'Штрихкод обязателен.',
  skuRequired: 'Код SKU обязателен.',
  importColSku: 'Код SKU',
  importNeedBarcode: '{name}: Штрихкод обязателен.',
  importNeedSku: '{name}: Код SKU обязателен.',
  importSkuTooLong: 'Код SKU товара «{name}» длиннее 12 символов.',
};
