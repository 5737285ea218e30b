/**
 * Supplies the Hindi wording for a sales assistant panel with typed, spoken and ready-made
 * questions. Names in braces are slots to be filled before display, such as {lang} for a language
 * and {date} for the day new messages arrive. The message allowance needs a choice between three
 * strings: 5 left uses aiLeft, exactly 1 uses aiLeftOne because the Hindi verb changes to the
 * singular, and 0 uses aiNoneLeft.
 */
export const assistant = {
  // Entry and panel
  askAi: '✨ AI से पूछें',
  newTag: 'नया',
  title: 'AI से पूछें',
  subtitle: 'बिक्री सहायक · आपकी रिपोर्ट से जवाब',
  greet: 'नमस्ते! यह रही आज की बिक्री। अपनी बिक्री के बारे में कुछ भी पूछें 👇',
  today: 'आज',
  placeholderNoMic: 'अपना सवाल लिखें',
  send: 'भेजें',
  close: 'बंद करें',
  listening: 'सुन रहे हैं… अब बोलें',
  speaking: 'बोल रहे हैं…',
  stop: '■ रोकें',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'पढ़कर सुनाएँ',
  readAloudOn: 'जवाब पढ़कर सुनाए जाते हैं। बंद करने के लिए क्लिक करें',
  readAloudOff: 'जवाब पढ़कर नहीं सुनाए जाते। चालू करने के लिए क्लिक करें',
  speakIn: 'इसमें बोलें:',
  speechSet: 'ठीक है, अब मैं {lang} में सुनूँगा।',
  voiceTitle: '🎤 आवाज़',
  voiceBody: 'आपका ब्राउज़र आवाज़ को टेक्स्ट में बदलता है (Chrome / Edge में Google)। पूरी तरह निजी रखना हो तो बटन इस्तेमाल करें।',
  voiceOk: 'ठीक है',
  voiceTurnOff: 'आवाज़ बंद करें',
  micBlocked: 'इस ब्राउज़र में माइक ब्लॉक है। बटन दबाएँ या लिखें।',
  micNoSpeech: 'मुझे कुछ सुनाई नहीं दिया। कृपया फिर से कोशिश करें या लिखें।',
  micLangMissing: 'इस ब्राउज़र में {lang} में बोलकर लिखना उपलब्ध नहीं है। "इसमें बोलें:" में दूसरी भाषा पर टैप करें, या लिखें।',
  noVoice: 'इस कंप्यूटर / फ़ोन में {lang} की आवाज़ नहीं है, इसलिए जवाब केवल लिखा हुआ दिखेगा।',

  // Questions
  allQuestions: '📋 सभी सवाल',
  comingSoon: '🔜 जल्द आ रहा है',
  countLine: '{ready} तैयार · {soon} जल्द आ रहे हैं',
  loadingQuestions: 'सवाल लोड हो रहे हैं…',
  questionsFailed: 'सवाल लोड नहीं हो सके।',
  retry: 'फिर से कोशिश करें',
  ownBillsTag: 'केवल आपके बिल',

  // AI messages left this month
  aiLeft: 'इस महीने {n} AI मैसेज बचे हैं',
  aiLeftOne: 'इस महीने 1 AI मैसेज बचा है',
  aiNoneLeft: 'कोई AI मैसेज नहीं बचा। नए मैसेज {date} को मिलेंगे।',

  // Failures
  offline: 'आप ऑफ़लाइन हैं। रिपोर्ट की तरह "AI से पूछें" के लिए भी इंटरनेट चाहिए।',
  networkError: 'सर्वर से संपर्क नहीं हो सका। कृपया फिर से कोशिश करें।',

  // Feedback
  feedbackAsk: 'क्या इससे मदद मिली?',
  feedbackYes: 'मदद मिली',
  feedbackNo: 'मदद नहीं मिली',
  feedbackThanks: 'आपकी राय के लिए धन्यवाद!',
  feedbackFailed: 'सेव नहीं हो सका। फिर से कोशिश करें।',

  // No screen asks for these yet
  placeholder: 'अपना सवाल लिखें या 🎤 दबाएँ',
  mic: 'अपना सवाल बोलें',
  stopMic: 'सुनना बंद करें',
  voiceOffBar: 'आवाज़ बंद है',
  voiceTurnOn: 'आवाज़ चालू करें',
};
