export const onlineStoreSettings = {
  osWhatsappHelp: '您店铺的 WhatsApp 号码（可选）。',
  osWhatsappPlaceholder: '+{code} 手机号码',
  storeSaveCheckDetails: '无法保存网店。缺少部分店铺信息。请检查后重试。',
  storeLinkTaken: '这个店铺链接已被使用。请换一个。',
  storeSaveFailed: '无法保存网店设置。请重试。',
  failedUpdateSettings: '更新设置失败',
};
