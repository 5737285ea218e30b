/**
 * Supplies the Gujarati wording for a report of bills, refunds and cancellations per employee and
 * day. The strings hold no placeholders, so the longest range is written into rangeTooLong as a
 * fixed number: 92 days still fits the message and 93 does not, and the range check must agree
 * with it.
 */
export const staffReport = {
  title: 'કર્મચારીઓનો વિગતવાર રિપોર્ટ',
  subtitle: 'દરેક કર્મચારી, દિવસ પ્રમાણે: બિલ, ચુકવણીના પ્રકાર, રિફંડ અને રદ થયેલાં બિલ.',

  // Choosing
  from: 'તારીખ',
  to: 'થી',
  employee: 'કર્મચારી',
  allStaff: 'બધા કર્મચારીઓ',
  show: 'બતાવો',
  rangeBackwards: 'છેલ્લી તારીખ શરૂની તારીખ પહેલાંની છે.',
  rangeTooLong: '92 કે તેથી ઓછા દિવસ પસંદ કરો.',

  // Columns
  date: 'તારીખ',
  bills: 'બિલ',
  items: 'આઇટમ',
  gross: 'ગ્રોસ',
  discount: 'ડિસ્કાઉન્ટ',
  tax: 'ટેક્સ',
  net: 'નેટ',
  avgBill: 'સરેરાશ બિલ',
  refunds: 'રિફંડ',
  refundAmount: 'રિફંડની રકમ',
  cancelled: 'રદ',
  total: 'કુલ',

  // Download, and what can go wrong
  download: 'ડાઉનલોડ',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'ફાઇલ ડાઉનલોડ થઈ શકી નહીં. ફરી પ્રયાસ કરો.',
  noBills: 'આ સમયગાળામાં કોઈ બિલ નથી.',
  offline: 'ઇન્ટરનેટ નથી. આ રિપોર્ટ માટે ઇન્ટરનેટ જોઈએ; જોડીને ફરી પ્રયાસ કરો.',
  error: 'રિપોર્ટ લોડ થઈ શક્યો નહીં. ફરી પ્રયાસ કરો.',
  retry: 'ફરી પ્રયાસ કરો',
};
