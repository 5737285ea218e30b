export const dailySummary = {
  title: '昨日一览',
  featureName: '每日经营汇总',
  firstDay: '您的第一份汇总将于明天早上送达。',
  updated: '更新于 {date}',
  offline: '没有网络。显示的是上次的汇总。',
  error: '无法加载汇总。请重试。',
  retry: '重试',
};
