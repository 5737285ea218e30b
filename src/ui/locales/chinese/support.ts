export const support = {
  title: '帮助与支持',
  subtitle: '对开单、打印机或套餐有疑问？我们随时帮您。',
  userGuide: '使用指南',
  userGuideText: '每个页面都有分步帮助。',
  whatsappButton: 'WhatsApp 客服',
  whatsappHint: '打开 WhatsApp，并已填好您的店铺信息。请在 WhatsApp 中点击“发送”。',

  // Call back
  callBackTitle: '申请回电',
  callBackText: '留下您的号码，我们会给您打电话。',
  callBackButton: '申请回电',
  callBackAskOwner: '只有店主可以申请回电。',
  requestSent: '申请已发送。我们会在{bestTime}给您回电。',
  alreadyOpen: '我们已收到您的申请，会尽快给您打电话。',
  called: '已于 {date} 致电。',
  closed: '您上次的申请已于 {date} 关闭。',
  notSetUp: '回电功能暂不可用。请使用 WhatsApp 客服。',
  sendFailed: '未发送。请检查网络后重试。',
  loadFailed: '无法加载您的回电申请。',
  retry: '重试',

  // Inside "We'll call you …"
  time: {
    morning: '上午',
    afternoon: '下午',
    evening: '傍晚',
    anytime: '任何时间',
  },

  // Form
  form: {
    name: '您的姓名',
    phone: '电话号码',
    bestTime: '方便接电话的时间',
    topic: '主题',
    note: '备注（可选）',
    send: '发送申请',
    sending: '正在发送…',
    cancel: '取消',
    nameError: '请输入您的姓名（2 到 60 个字符）。',
    phoneError: '请输入 6 到 15 位数字的电话号码。',
    noteError: '备注最多 300 个字符。',
  },
  timeChoice: {
    morning: '上午（9 – 12 点）',
    afternoon: '下午（12 – 16 点）',
    evening: '傍晚（16 – 20 点）',
    anytime: '任何时间',
  },
  topic: {
    billing: '开单',
    printer: '打印机',
    items: '商品',
    reports: '报表',
    onlineOrders: '在线订单',
    plan: '套餐与付款',
    other: '其他问题',
  },
};
