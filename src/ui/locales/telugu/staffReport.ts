export const staffReport = {
  title: 'ఉద్యోగుల వివర రిపోర్ట్',
  subtitle: 'ఒక్కో ఉద్యోగి, రోజువారీగా: బిల్లులు, చెల్లింపు రకాలు, రీఫండ్‌లు, రద్దైన బిల్లులు.',

  // Choosing
  from: 'మొదటి తేదీ',
  to: 'చివరి తేదీ',
  employee: 'ఉద్యోగి',
  allStaff: 'అందరు ఉద్యోగులు',
  show: 'చూపించండి',
  rangeBackwards: 'చివరి తేదీ మొదటి తేదీ కంటే ముందు ఉంది.',
  rangeTooLong: '92 రోజులు లేదా తక్కువ ఎంచుకోండి.',

  // Columns
  date: 'తేదీ',
  bills: 'బిల్లులు',
  items: 'ఐటమ్‌లు',
  gross: 'స్థూలం',
  discount: 'డిస్కౌంట్',
  tax: 'పన్ను',
  net: 'నికరం',
  avgBill: 'సగటు బిల్లు',
  refunds: 'రీఫండ్‌లు',
  refundAmount: 'రీఫండ్ మొత్తం',
  cancelled: 'రద్దు',
  total: 'మొత్తం',

  // Download, and what can go wrong
  download: 'డౌన్‌లోడ్ చేయండి',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'ఫైల్ డౌన్‌లోడ్ కాలేదు. మళ్లీ ప్రయత్నించండి.',
  noBills: 'ఈ కాలంలో బిల్లులు లేవు.',
  offline: 'ఇంటర్నెట్ లేదు. ఈ రిపోర్ట్‌కు ఇంటర్నెట్ కావాలి; కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  error: 'రిపోర్ట్ లోడ్ కాలేదు. మళ్లీ ప్రయత్నించండి.',
  retry: 'మళ్లీ ప్రయత్నించండి',
};
