export const staffReport = {
  title: '员工详细报表',
  subtitle: '每位员工的每日数据：账单、付款方式、退款和已取消的账单。',

  // Choosing
  from: '从',
  to: '至',
  employee: '员工',
  allStaff: '全部员工',
  show: '显示',
  rangeBackwards: '结束日期早于开始日期。',
  rangeTooLong: '请选 92 天以内。',

  // Columns
  date: '日期',
  bills: '账单',
  items: '商品',
  gross: '总额',
  discount: '折扣',
  tax: '税',
  net: '净额',
  avgBill: '平均每单',
  refunds: '退款',
  refundAmount: '退款金额',
  cancelled: '已取消',
  total: '合计',

  // Download, and what can go wrong
  download: '下载',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: '无法下载文件。请重试。',
  noBills: '此期间没有账单。',
  offline: '没有网络。这个报表需要联网；请连接后重试。',
  error: '无法加载报表。请重试。',
  retry: '重试',
};
