export const offers = {
  title: 'WhatsApp 优惠',
  sendOfferButton: '在 WhatsApp 上发送优惠',

  // Message
  templateLabel: '模板',
  template: {
    birthday: '生日',
    festival: '节日',
    newItems: '新品',
    custom: '自定义',
  },
  text: {
    birthday: {
      personal: '{name}，生日快乐！🎂 {date} 前在 {shop} 享 9 折。\n{link}',
    },
    festival: {
      personal: '{name} 您好，{shop} 祝您节日快乐！🎉 特别优惠到 {date}。\n{link}',
      general: '{shop} 祝您节日快乐！🎉 特别优惠到 {date}。\n{link}',
    },
    newItems: {
      personal: '{name} 您好，{shop} 上新品啦！✨ {date} 前来尝尝吧。\n{link}',
      general: '{shop} 上新品啦！✨ {date} 前来尝尝吧。\n{link}',
    },
  },
  personalLabel: '给一位顾客的消息（带姓名）',
  generalLabel: '分享用的消息（不带姓名）',
  placeholdersHint: '可以使用 {name}、{shop}、{date} 和 {link}。',
  validTill: '优惠截止日期',
  addStoreLink: '加上我的店铺链接',
  preview: '预览',
  emptyText: '请先输入消息。',
  tooLong: '消息太长（{count} / {max} 个字符）。请缩短。',
  generalHasName: '分享消息会发给很多人，所以不能用 {name}。请删除 {name}。',

  // To many at once
  share: '分享到 WhatsApp',
  shareHint: '在 WhatsApp 里由您选择聊天、广播列表、群组或动态，并由您自己点发送。',
  birthdayNoShare: '生日优惠一次只发给一位顾客 – 请用下面的「今天生日」。',

  // To one customer
  sendToOne: '发送给一位顾客',
  selectedCustomer: '已选顾客',
  clearSelected: '显示全部',
  search: '搜索…',
  filterAll: '全部有电话的',
  filterBirthdays: '今天生日 🎂',
  counts: '{withPhone} 位有电话 · 已跳过 {skipped} 位（无电话）',
  countsOptedOut: '{count} 位已关闭 WhatsApp',
  loadMore: '显示更多',
  send: '发送 ▸',
  skipped: '已跳过',
  optedOut: '已关闭 WhatsApp',
  noPhone: '（无电话）',
  openedAt: '{time} 已打开',
  openedNote: '「已打开」只表示打开了 WhatsApp，不表示消息已发送。',
  openWhatsApp: '打开 WhatsApp',
  popupBlocked: '浏览器拦截了新标签页。点击链接打开 WhatsApp：',

  // Nobody in the list
  emptyNoPhone: '还没有留电话号码的顾客。',
  addCustomer: '添加顾客',
  emptyBirthdays: '今天没有人过生日。',
  emptySearch: '没有符合搜索条件的顾客。',
  offline: '没有网络。顾客列表需要联网；「分享到 WhatsApp」仍可使用。',
  error: '无法加载顾客。请重试。',
  retry: '重试',
};
