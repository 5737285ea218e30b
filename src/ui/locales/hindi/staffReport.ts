/**
 * Supplies the Hindi wording for a report of bills, refunds and cancellations per employee and
 * day. Its keys cover choosing a range, the table columns and the download, with separate messages
 * for no bills, no internet and a failed load. The 92 in rangeTooLong is fixed text and must
 * follow the real limit.
 */
export const staffReport = {
  title: 'कर्मचारियों की पूरी रिपोर्ट',
  subtitle: 'हर कर्मचारी, दिन के अनुसार: बिल, भुगतान प्रकार, रिफ़ंड और रद्द बिल।',

  // Choosing
  from: 'शुरू की तारीख',
  to: 'अंतिम तारीख',
  employee: 'कर्मचारी',
  allStaff: 'सभी कर्मचारी',
  show: 'देखें',
  rangeBackwards: 'अंतिम तारीख शुरू की तारीख से पहले की है।',
  rangeTooLong: '92 या कम दिन चुनें।',

  // Columns
  date: 'तारीख',
  bills: 'बिल',
  items: 'आइटम',
  gross: 'कुल बिक्री',
  discount: 'छूट',
  tax: 'टैक्स',
  net: 'शुद्ध',
  avgBill: 'औसत बिल',
  refunds: 'रिफ़ंड',
  refundAmount: 'रिफ़ंड राशि',
  cancelled: 'रद्द',
  total: 'कुल',

  // Download, and what can go wrong
  download: 'डाउनलोड करें',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'फ़ाइल डाउनलोड नहीं हो सकी। फिर से कोशिश करें।',
  noBills: 'इस अवधि में कोई बिल नहीं।',
  offline: 'इंटरनेट नहीं है। इस रिपोर्ट के लिए इंटरनेट चाहिए; इंटरनेट से जुड़कर फिर से कोशिश करें।',
  error: 'रिपोर्ट लोड नहीं हो सकी। फिर से कोशिश करें।',
  retry: 'फिर से कोशिश करें',
};
