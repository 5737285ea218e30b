export const staffReport = {
  title: 'कर्मचाऱ्यांचा सविस्तर रिपोर्ट',
  subtitle: 'प्रत्येक कर्मचारी, दिवसानुसार: बिले, पेमेंट प्रकार, रिफंड आणि रद्द बिले.',

  // Choosing
  from: 'पासून',
  to: 'पर्यंत',
  employee: 'कर्मचारी',
  allStaff: 'सर्व कर्मचारी',
  show: 'दाखवा',
  rangeBackwards: 'शेवटची तारीख सुरुवातीच्या तारखेआधीची आहे.',
  rangeTooLong: '92 किंवा कमी दिवस निवडा.',

  // Columns
  date: 'तारीख',
  bills: 'बिले',
  items: 'आयटम',
  gross: 'एकूण (Gross)',
  discount: 'सवलत',
  tax: 'कर',
  net: 'निव्वळ',
  avgBill: 'सरासरी बिल',
  refunds: 'रिफंड',
  refundAmount: 'रिफंड रक्कम',
  cancelled: 'रद्द',
  total: 'एकूण',

  // Download, and what can go wrong
  download: 'डाउनलोड करा',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'फाइल डाउनलोड करता आली नाही. पुन्हा प्रयत्न करा.',
  noBills: 'या कालावधीत बिले नाहीत.',
  offline: 'इंटरनेट नाही. या रिपोर्टसाठी इंटरनेट हवे; इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  error: 'रिपोर्ट लोड करता आला नाही. पुन्हा प्रयत्न करा.',
  retry: 'पुन्हा प्रयत्न करा',
};
