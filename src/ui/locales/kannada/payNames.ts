export const payNames = {
  cash: 'ನಗದು',
  credit: 'ಸಾಲ',
  online: 'ಆನ್‌ಲೈನ್ ಪಾವತಿ',
};
