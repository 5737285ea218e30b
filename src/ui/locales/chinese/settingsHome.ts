export const settingsHome = {
  backToSettings: '设置',
  chooseLanguage: '选择语言',
  close: '关闭',
  personalInfo: '个人信息',
  changePassword: '修改密码',
  myBusinesses: '我的商家',
};
