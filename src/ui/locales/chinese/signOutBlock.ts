export const signOutBlock = {
  title: '请先处理挂单',
  text: '您有 {count} 张挂单。请在退出登录前完成或删除它们。',
  textOne: '您有 1 张挂单。请在退出登录前完成或删除它。',
  open: '打开挂单',
  otherBusiness: '其中一些在此账户的另一个商家中。切换商家即可查看。',
};
