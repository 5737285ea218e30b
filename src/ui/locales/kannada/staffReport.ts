export const staffReport = {
  title: 'ಸಿಬ್ಬಂದಿಯ ವಿವರವಾದ ವರದಿ',
  subtitle: 'ಪ್ರತಿ ಉದ್ಯೋಗಿ, ದಿನ ದಿನಕ್ಕೆ: ಬಿಲ್‌ಗಳು, ಪಾವತಿ ವಿಧಗಳು, ರೀಫಂಡ್‌ಗಳು ಮತ್ತು ರದ್ದಾದ ಬಿಲ್‌ಗಳು.',

  // Choosing
  from: 'ಆರಂಭ',
  to: 'ರಿಂದ',
  employee: 'ಉದ್ಯೋಗಿ',
  allStaff: 'ಎಲ್ಲಾ ಸಿಬ್ಬಂದಿ',
  show: 'ತೋರಿಸಿ',
  rangeBackwards: 'ಕೊನೆಯ ದಿನಾಂಕ ಆರಂಭ ದಿನಾಂಕಕ್ಕಿಂತ ಮೊದಲಿದೆ.',
  rangeTooLong: '92 ದಿನ ಅಥವಾ ಕಡಿಮೆ ಆರಿಸಿ.',

  // Columns
  date: 'ದಿನಾಂಕ',
  bills: 'ಬಿಲ್‌ಗಳು',
  items: 'ಐಟಂಗಳು',
  gross: 'ಪೂರ್ತಿ',
  discount: 'ರಿಯಾಯಿತಿ',
  tax: 'ತೆರಿಗೆ',
  net: 'ನಿವ್ವಳ',
  avgBill: 'ಸರಾಸರಿ ಬಿಲ್',
  refunds: 'ರೀಫಂಡ್‌ಗಳು',
  refundAmount: 'ರೀಫಂಡ್ ಮೊತ್ತ',
  cancelled: 'ರದ್ದಾಗಿದೆ',
  total: 'ಒಟ್ಟು',

  // Download, and what can go wrong
  download: 'ಡೌನ್‌ಲೋಡ್',
  downloadExcel: 'Excel',
  downloadPdf: 'PDF',
  exportFailed: 'ಫೈಲ್ ಡೌನ್‌ಲೋಡ್ ಆಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  noBills: 'ಈ ಅವಧಿಯಲ್ಲಿ ಬಿಲ್‌ಗಳಿಲ್ಲ.',
  offline: 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ಈ ವರದಿಗೆ ಇಂಟರ್ನೆಟ್ ಬೇಕು; ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  error: 'ವರದಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  retry: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
};
