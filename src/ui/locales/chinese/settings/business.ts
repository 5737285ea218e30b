export const businessSettings = {
  // Business profile and businesses
  editBusinessProfile: '编辑商家资料',
  businessName: '商家名称',
  phone: '电话',
  address: '地址',
  website: '网站',
  taxGstNumber: '税号',
  businessNameRequired: '商家名称为必填项',
  saveChanges: '保存更改',
  businessUpdated: '商家资料更新成功',
  failedLoadBusiness: '加载商家资料失败',
  failedUpdateBusiness: '更新商家资料失败',

  // No screen asks for these yet
  businessProfile: '商家资料',
  loadingProfile: '正在加载资料...',
  profileUpdated: '资料更新成功',
  failedUpdateProfile: '更新资料失败',
  city: '城市',
};
