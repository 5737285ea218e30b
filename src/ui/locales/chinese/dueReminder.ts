export const dueReminder = {
  // Message
  title: '付款提醒',
  greeting: '{name}，您好：',
  greetingNoName: '您好：',
  billIntro: '温馨提醒：您的账单还有待付款项。',
  ledgerIntro: '温馨提醒：您有未结余额。',
  billNo: '账单号：{value}',
  invoiceNo: '发票号：{value}',
  date: '日期：{value}',
  total: '合计：{value}',
  paid: '已付：{value}',
  due: '待付：{value}',
  balance: '未结余额：{value}',
  asOf: '截至：{value}',
  payBy: '请于此日期前付款：{value}',
  howToPay: '付款方式：到店使用现金、UPI 或银行卡。如有疑问，请回复此消息。',
  howToPayWithoutUpi: '付款方式：到店使用现金或银行卡。如有疑问，请回复此消息。',
  pdfBill: '您的账单已作为 PDF 附上。',
  pdfStatement: '您的对账单已作为 PDF 附上。',
  thanks: '谢谢！',

  // Sheet
  sendReminder: '发送提醒',
  sheetTitle: '付款提醒',
  sheetTo: '发送给 {name} · +{phone}',
  preparingPdf: '正在准备 PDF…',
  pdfReady: 'PDF 已就绪：{name}',
  pdfFailed: '无法生成 PDF。您仍可发送不带 PDF 的提醒。',
  openChat: '打开 WhatsApp 聊天',
  chatHint:
    '“打开 WhatsApp 聊天”会下载 PDF，并打开此客户的聊天窗口和消息。在 WhatsApp 中点击 📎（附件）→ 文档，选择已下载的 PDF。',
  chatHintNoPdf: '“打开 WhatsApp 聊天”会打开此客户的聊天窗口和消息。',
  invalidMobile: '此手机号码无法用于 WhatsApp。请检查客户信息中的国家区号和号码。',
  stepMessage: '1. 发送消息',
  stepPdf: '2. 发送 PDF',
  twoStepHint: '消息与文件一起分享时，WhatsApp 会丢掉消息。先点 1 打开此客户的聊天并发送消息，再回来点 2 发送 PDF。',

  // No screen asks for these yet
  shareWithPdf: '带 PDF 分享',
  shareHint: '选择 WhatsApp，再选择此客户，即可发送 PDF。',
};
