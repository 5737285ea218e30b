export const dailySummary = {
  title: 'Ang kahapon sa isang tingin',
  featureName: 'Araw-araw na buod ng negosyo',
  firstDay: 'Darating bukas ng umaga ang una mong buod.',
  updated: 'Na-update {date}',
  offline: 'Walang internet. Ipinapakita ang huling buod.',
  error: 'Hindi ma-load ang buod. Subukan muli.',
  retry: 'Subukan muli',
};
