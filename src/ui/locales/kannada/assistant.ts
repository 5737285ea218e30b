export const assistant = {
  // Entry and panel
  askAi: '✨ AI ಕೇಳಿ',
  newTag: 'ಹೊಸದು',
  title: 'AI ಕೇಳಿ',
  subtitle: 'ಮಾರಾಟ ಸಹಾಯಕ · ನಿಮ್ಮ ವರದಿಗಳಿಂದ ಉತ್ತರಗಳು',
  greet: 'ನಮಸ್ಕಾರ! ಇಂದಿನ ಮಾರಾಟ ಇಲ್ಲಿದೆ. ನಿಮ್ಮ ಮಾರಾಟದ ಬಗ್ಗೆ ಏನು ಬೇಕಾದರೂ ಕೇಳಿ 👇',
  today: 'ಇಂದು',
  placeholderNoMic: 'ನಿಮ್ಮ ಪ್ರಶ್ನೆ ಬರೆಯಿರಿ',
  send: 'ಕಳುಹಿಸಿ',
  close: 'ಮುಚ್ಚಿ',
  listening: 'ಕೇಳುತ್ತಿದೆ… ಈಗ ಮಾತಾಡಿ',
  speaking: 'ಮಾತಾಡುತ್ತಿದೆ…',
  stop: '■ ನಿಲ್ಲಿಸಿ',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'ಓದಿ ಹೇಳಿ',
  readAloudOn: 'ಉತ್ತರಗಳನ್ನು ಓದಿ ಹೇಳಲಾಗುತ್ತದೆ. ಆಫ್ ಮಾಡಲು ಕ್ಲಿಕ್ ಮಾಡಿ',
  readAloudOff: 'ಉತ್ತರಗಳನ್ನು ಓದಿ ಹೇಳುವುದಿಲ್ಲ. ಆನ್ ಮಾಡಲು ಕ್ಲಿಕ್ ಮಾಡಿ',
  speakIn: 'ಮಾತಾಡುವ ಭಾಷೆ:',
  speechSet: 'ಸರಿ, ಈಗ {lang} ಭಾಷೆಯಲ್ಲಿ ಕೇಳುತ್ತೇನೆ.',
  voiceTitle: '🎤 ಧ್ವನಿ',
  voiceBody: 'ನಿಮ್ಮ ಬ್ರೌಸರ್ ಧ್ವನಿಯನ್ನು ಬರಹವಾಗಿ ಬದಲಿಸುತ್ತದೆ (Chrome / Edge ನಲ್ಲಿ Google). ಪೂರ್ತಿ ಖಾಸಗಿಯಾಗಿರಲು ಬಟನ್‌ಗಳನ್ನು ಬಳಸಿ.',
  voiceOk: 'ಸರಿ',
  voiceTurnOff: 'ಧ್ವನಿ ಆಫ್ ಮಾಡಿ',
  micBlocked: 'ಈ ಬ್ರೌಸರ್‌ನಲ್ಲಿ ಮೈಕ್ ಬ್ಲಾಕ್ ಆಗಿದೆ. ಬಟನ್ ಬಳಸಿ ಅಥವಾ ಟೈಪ್ ಮಾಡಿ.',
  micNoSpeech: 'ಏನೂ ಕೇಳಿಸಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ ಅಥವಾ ಟೈಪ್ ಮಾಡಿ.',
  micLangMissing: 'ಈ ಬ್ರೌಸರ್‌ನಲ್ಲಿ {lang} ಧ್ವನಿ ಟೈಪಿಂಗ್ ಇಲ್ಲ. "ಮಾತಾಡುವ ಭಾಷೆ:" ನಲ್ಲಿ ಬೇರೆ ಭಾಷೆ ಒತ್ತಿ, ಅಥವಾ ಟೈಪ್ ಮಾಡಿ.',
  noVoice: 'ಈ ಕಂಪ್ಯೂಟರ್ / ಫೋನ್‌ನಲ್ಲಿ {lang} ಧ್ವನಿ ಇಲ್ಲ, ಆದ್ದರಿಂದ ಉತ್ತರ ಬರಹದಲ್ಲಿ ಮಾತ್ರ ಕಾಣುತ್ತದೆ.',

  // Questions
  allQuestions: '📋 ಎಲ್ಲಾ ಪ್ರಶ್ನೆಗಳು',
  comingSoon: '🔜 ಬೇಗ ಬರಲಿದೆ',
  countLine: '{ready} ಸಿದ್ಧ · {soon} ಬೇಗ ಬರಲಿವೆ',
  loadingQuestions: 'ಪ್ರಶ್ನೆಗಳು ಲೋಡ್ ಆಗುತ್ತಿವೆ…',
  questionsFailed: 'ಪ್ರಶ್ನೆಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ.',
  retry: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  ownBillsTag: 'ನಿಮ್ಮ ಬಿಲ್‌ಗಳು ಮಾತ್ರ',

  // AI messages left this month
  aiLeft: 'ಈ ತಿಂಗಳು {n} AI ಮೆಸೇಜ್‌ಗಳು ಉಳಿದಿವೆ',
  aiLeftOne: 'ಈ ತಿಂಗಳು 1 AI ಮೆಸೇಜ್ ಉಳಿದಿದೆ',
  aiNoneLeft: 'AI ಮೆಸೇಜ್‌ಗಳು ಮುಗಿದಿವೆ. {date} ರಂದು ಹೊಸವು ಸಿಗುತ್ತವೆ.',

  // Failures
  offline: 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ವರದಿಗಳಂತೆ "AI ಕೇಳಿ" ಗೂ ಇಂಟರ್ನೆಟ್ ಬೇಕು.',
  networkError: 'ಸರ್ವರ್ ಸಂಪರ್ಕ ಸಿಗಲಿಲ್ಲ. ದಯವಿಟ್ಟು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',

  // Feedback
  feedbackAsk: 'ಇದರಿಂದ ಸಹಾಯವಾಯಿತೇ?',
  feedbackYes: 'ಸಹಾಯವಾಯಿತು',
  feedbackNo: 'ಸಹಾಯವಾಗಲಿಲ್ಲ',
  feedbackThanks: 'ನಿಮ್ಮ ಅಭಿಪ್ರಾಯಕ್ಕೆ ಧನ್ಯವಾದಗಳು!',
  feedbackFailed: 'ಸೇವ್ ಆಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',

  // No screen asks for these yet
  placeholder: 'ನಿಮ್ಮ ಪ್ರಶ್ನೆ ಬರೆಯಿರಿ ಅಥವಾ 🎤 ಒತ್ತಿ',
  mic: 'ನಿಮ್ಮ ಪ್ರಶ್ನೆ ಹೇಳಿ',
  stopMic: 'ಕೇಳುವುದನ್ನು ನಿಲ್ಲಿಸಿ',
  voiceOffBar: 'ಧ್ವನಿ ಆಫ್ ಆಗಿದೆ',
  voiceTurnOn: 'ಧ್ವನಿ ಆನ್ ಮಾಡಿ',
};
