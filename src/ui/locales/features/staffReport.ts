// The detailed staff report.

import { featureSaid, featureText } from '../featureText.ts';

export const staffReport = {
  title: 'Detailed staff report',
  subtitle: 'Each employee, day by day: bills, payment types, refunds and cancelled bills.',

  // Choosing
  from: 'From',
  to: 'To',
  employee: 'Employee',
  allStaff: 'All staff',
  show: 'Show',
  rangeBackwards: 'The end date is before the start date.',
  rangeTooLong: 'Pick 92 days or fewer.',

  // Columns
  date: 'Date',
  bills: 'Bills',
  items: 'Items',
  gross: 'Gross',
  discount: 'Discount',
  tax: 'Tax',
  net: 'Net',
  avgBill: 'Average bill',
  refunds: 'Refunds',
  refundAmount: 'Refund amount',
  cancelled: 'Cancelled',
  total: 'Total',

  // Download, and what can go wrong
  download: 'Download',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: "Couldn't download the file. Try again.",
  noBills: 'No bills in this period.',
  offline: 'No internet. This report needs internet; connect and try again.',
  error: "Couldn't load the report. Try again.",
  retry: 'Try again',
};

export const staffReportSaid = featureSaid('staffReport', staffReport);
export const staffReportText = featureText('staffReport', staffReport);
