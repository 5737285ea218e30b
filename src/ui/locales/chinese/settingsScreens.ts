export const settingsScreens = {
  // Saving
  saved: '已保存',
  saveFailed: '无法保存。请重试。',
  viewOnly: '仅供查看。更改需要编辑设置的权限。',
  notReady: '这家店的服务器还没有更新，所以无法保存全店设置。请联系客服。',
  saveTexts: '保存文字',
  textsUnsaved: '有未保存的文字，请点击“保存文字”。',
  switchesSaveAtOnce: '开关会立即保存。文字需要点击“保存文字”。',

  // Whose setting it is
  thisDeviceTitle: '本设备',
  thisDeviceHelp: '只保存在这个浏览器中。每台设备各用各的选择。',
  wholeBusinessTitle: '全店',
  wholeBusinessHelp: '在线保存：所有手机、平板和网页 POS。',
  wholeBusinessLocked: '只有可以编辑设置的用户才能更改全店部分。',

  // General settings
  cardMoneyDates: '金额和日期',
  cardReceiptPrefix: '收据编号前缀',
  cardRoundOff: '账单抹零',
  cardNotification: '通知',
  cardFeatures: '功能',
  cardStock: '库存',
  savePrefix: '保存前缀',

  // Receipt settings
  cardTitle: '账单标题',
  cardLogo: 'Logo',
  logoHelp: '打印在每张账单顶部。上传或移除需要联网。',
  logoUpload: '上传 Logo',
  logoRemove: '移除 Logo',
  logoNone: '还没有 Logo',
  logoOffline: '您已离线。请连接网络后更改 Logo。',
  logoUploaded: 'Logo 已保存',
  logoRemoved: 'Logo 已移除',
  cardBusiness: '商家信息',
  cardOrder: '订单',
  cardCustomer: '顾客信息',
  cardItems: '账单上',
  itemCode: '商品编码',
  itemCodeHelp: '在每个商品下方打印商品编码（SKU）。',
  balanceAmount: '未结余额',
  balanceAmountHelp: '在账单末尾打印顾客仍欠的金额。',
  cardCashier: '收银员',
  cardFooter: '页脚',
  termsTitle: '条款和条件',

  // Printers
  printerHint: '纸宽、份数、模板和打印机在“打印机”中设置。',
  openPrinters: '打开打印机',
  previewTitle: '预览',
  saveSpacing: '保存间距',
  printerEndLines: '末尾额外行',
  printerEndLinesHelp:
    '这台设备打印每张账单后走的空行（账单、重印、测试打印），让撕纸处在文字下方。会加在“收据”中设置的额外行之上。',
  contentHint: '账单上打印的内容（Logo、商家、顾客、页脚、条款）在“收据”中设置。',
  openReceipt: '打开收据',

  // Sales screen and sale completed screen
  salesLayout: '销售页面布局',
  salesLayoutHelp: '“方块”显示商品方块；“以列表显示”显示柜台表格。本店每部手机、平板和电脑上都相同。',
  sizeSmall: '小',
  sizeMedium: '中',
  sizeLarge: '大',
  design1: '经典',
  design2: '优雅',
  design3: '深色大图',
  design4: '庆祝',
  design5: '分栏',
  changeDueToast: '角落小弹窗',
  toastCorner: '弹窗位置',
  toastCornerHelp: '应找零弹窗显示在屏幕的哪个角落。',

  // Compulsory codes of an item
  barcodeRequired: '条码为必填项。',
  skuRequired: 'SKU 编码为必填项。',
  importColSku: 'SKU 编码',
  importNeedBarcode: '{name}: 条码为必填项。',
  importNeedSku: '{name}: SKU 编码为必填项。',
  importSkuTooLong: '“{name}”的 SKU 编码超过 12 个字符。',
};
