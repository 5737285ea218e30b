export const reorder = {
  title: '智能补货清单',
  subtitle: '根据您最近 {days} 天的销售，列出售完前该买什么。',

  // List
  colItem: '商品',
  colStock: '现有库存',
  colPerDay: '日销量',
  colLasts: '可卖天数',
  colBuy: '购买',
  colCost: '预计成本',
  total: '合计',
  lastsDays: '{n} 天',
  lastsOneDay: '1 天',
  lastsNone: '—',
  notEnoughSalesTag: '销售数据不足',

  // Why an item is on it
  why: '为什么？',
  whyLow:
    '每天约卖出 {perDay}。剩余 {stock}，约够卖 {days} 天。购买 {buy}，可供 {total} 天（到货 {lead} + 购买 {cover} + 备用 {safety}）。',
  whyLowNoDays: '每天约卖出 {perDay}。购买 {buy}，可供 {total} 天（到货 {lead} + 购买 {cover} + 备用 {safety}）。',
  whyNoSales:
    '最近 {window} 天没有销售，但库存 {stock} 已等于或低于您的提醒数量 {alert}。购买 {buy}，使库存恢复到提醒数量的 2 倍。',
  whyNotEnough: '最近 {window} 天只卖出 {count} 次，所以只是粗略估计。库存 {stock} 偏低。购买 {buy}。',

  // Around the list
  refresh: '刷新',
  updated: '更新于 {time}',
  print: '打印',
  share: '分享到 WhatsApp',
  shareTitle: '补货清单',
  nothing: '库存充足。今天无需补货。',
  littleHistory: '销售数据还不够。开单 2–4 周后清单会更准。',
  limits: '无法考虑缺货日、季节、包装规格和保质期。',
  stockOff: '打开库存跟踪，即可获得补货清单。',
  openSettings: '打开设置',
  offline: '没有网络。补货清单需要联网；请连接后重试。',
  error: '无法加载补货清单。请重试。',
  retry: '重试',

  // Reorder settings
  settings: '设置',
  settingsTitle: '补货设置',
  windowDays: '参考销售天数',
  windowOption: '最近 {n} 天',
  leadDays: '到货天数',
  coverDays: '购买天数',
  safetyDays: '备用天数（保险）',
  save: '保存',
  cancel: '取消',
  saved: '补货设置已保存。',
  badWindow: '销售天数必须是 14、28 或 56 天。',
  badLead: '到货天数必须是 0 到 30。',
  badCover: '购买天数必须是 1 到 60。',
  badSafety: '备用天数必须是 0 到 14。',
};
