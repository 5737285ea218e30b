export const notifications = {
  title: 'ಸೂಚನೆಗಳು',
  none: 'ಹೊಸ ಸೂಚನೆಗಳಿಲ್ಲ',
};
