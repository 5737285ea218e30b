export const staffReport = {
  title: 'Detalyadong ulat ng empleyado',
  subtitle: 'Bawat empleyado, araw-araw: mga bill, uri ng bayad, refund at kanseladong bill.',

  // Choosing
  from: 'Mula',
  to: 'Hanggang',
  employee: 'Empleyado',
  allStaff: 'Lahat ng empleyado',
  show: 'Ipakita',
  rangeBackwards: 'Mas maaga ang petsa ng pagtatapos kaysa sa simula.',
  rangeTooLong: 'Pumili ng 92 araw o mas kaunti.',

  // Columns
  date: 'Petsa',
  bills: 'Mga bill',
  items: 'Mga item',
  gross: 'Gross',
  discount: 'Discount',
  tax: 'Buwis',
  net: 'Net',
  avgBill: 'Karaniwang bill',
  refunds: 'Mga refund',
  refundAmount: 'Halaga ng refund',
  cancelled: 'Kanselado',
  total: 'Kabuuan',

  // Download, and what can go wrong
  download: 'I-download',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'Hindi ma-download ang file. Subukan muli.',
  noBills: 'Walang bill sa panahong ito.',
  offline: 'Walang internet. Kailangan ng internet ng ulat na ito; kumonekta at subukan muli.',
  error: 'Hindi ma-load ang ulat. Subukan muli.',
  retry: 'Subukan muli',
};
