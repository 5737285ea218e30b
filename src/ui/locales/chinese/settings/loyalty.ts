export const loyaltySettings = {
  loyaltySettings: '会员积分设置',
  loyaltyPercentage: '积分比例',
  loyaltyPercentageHelp: '按消费金额的百分比计入客户的积分账户',
  loyaltyUpdated: '会员积分设置更新成功',
  failedLoadLoyalty: '加载会员积分设置失败',
  failedUpdateLoyalty: '更新会员积分设置失败',
};
