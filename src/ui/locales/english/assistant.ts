// Ask AI: questions about the sales, typed or spoken, and answers from the reports.

export const assistant = {
  // Entry and panel
  askAi: '✨ Ask AI',
  newTag: 'NEW',
  title: 'Ask AI',
  subtitle: 'Sales helper · answers from your reports',
  greet: "Hi! Here are today's sales. Ask me anything about your sales 👇",
  today: 'Today',
  placeholderNoMic: 'Type your question',
  send: 'Send',
  close: 'Close',
  listening: 'Listening… speak now',
  speaking: 'Speaking…',
  stop: '■ Stop',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'Read aloud',
  readAloudOn: 'Answers are read aloud. Click to turn off',
  readAloudOff: 'Answers are not read aloud. Click to turn on',
  speakIn: 'Speak in:',
  speechSet: 'OK, I will listen in {lang} now.',
  voiceTitle: '🎤 Voice',
  voiceBody: 'Voice is converted to text by your browser (Google in Chrome / Edge). Use the buttons to stay fully private.',
  voiceOk: 'OK',
  voiceTurnOff: 'Turn voice off',
  micBlocked: 'The microphone is blocked in this browser. Use the buttons or typing.',
  micNoSpeech: "I didn't hear anything. Please try again or type.",
  micLangMissing: 'Voice typing in {lang} is not available in this browser. Tap another language in "Speak in:", or type.',
  noVoice: 'This computer / phone has no {lang} voice, so the answer is shown as text only.',

  // Questions
  allQuestions: '📋 All questions',
  comingSoon: '🔜 Coming soon',
  countLine: '{ready} ready · {soon} coming soon',
  loadingQuestions: 'Loading questions…',
  questionsFailed: 'Could not load the questions.',
  retry: 'Try again',
  ownBillsTag: 'Only your bills',

  // AI messages left this month
  aiLeft: '{n} AI messages left this month',
  aiLeftOne: '1 AI message left this month',
  aiNoneLeft: 'No AI messages left. You get new ones on {date}.',

  // Failures
  offline: 'You are offline. Ask AI needs the internet, like the Reports screens.',
  networkError: 'Could not reach the server. Please try again.',

  // Feedback
  feedbackAsk: 'Was this helpful?',
  feedbackYes: 'Helpful',
  feedbackNo: 'Not helpful',
  feedbackThanks: 'Thanks for your feedback!',
  feedbackFailed: 'Could not save. Try again.',

  // No screen asks for these yet; the translations carry them too
  placeholder: 'Type your question or tap 🎤',
  mic: 'Speak your question',
  stopMic: 'Stop listening',
  voiceOffBar: 'Voice is off',
  voiceTurnOn: 'Turn voice on',
};
