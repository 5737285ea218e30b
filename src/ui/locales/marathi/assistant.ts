export const assistant = {
  // Entry and panel
  askAi: '✨ AI ला विचारा',
  newTag: 'नवीन',
  title: 'AI ला विचारा',
  subtitle: 'विक्री मदतनीस · तुमच्या रिपोर्टवरून उत्तरे',
  greet: 'नमस्कार! ही आजची विक्री. तुमच्या विक्रीबद्दल काहीही विचारा 👇',
  today: 'आज',
  placeholderNoMic: 'तुमचा प्रश्न टाइप करा',
  send: 'पाठवा',
  close: 'बंद करा',
  listening: 'ऐकत आहे… आता बोला',
  speaking: 'बोलत आहे…',
  stop: '■ थांबवा',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'मोठ्याने वाचा',
  readAloudOn: 'उत्तरे मोठ्याने वाचली जातात. बंद करण्यासाठी क्लिक करा',
  readAloudOff: 'उत्तरे मोठ्याने वाचली जात नाहीत. सुरू करण्यासाठी क्लिक करा',
  speakIn: 'या भाषेत बोला:',
  speechSet: 'ठीक आहे, आता मी {lang} मध्ये ऐकेन.',
  voiceTitle: '🎤 आवाज',
  voiceBody: 'तुमचा ब्राउझर आवाजाचे मजकुरात रूपांतर करतो (Chrome / Edge मध्ये Google). पूर्ण गोपनीयतेसाठी बटणे वापरा.',
  voiceOk: 'ठीक आहे',
  voiceTurnOff: 'आवाज बंद करा',
  micBlocked: 'या ब्राउझरमध्ये मायक्रोफोन ब्लॉक आहे. बटणे वापरा किंवा टाइप करा.',
  micNoSpeech: 'मला काही ऐकू आले नाही. कृपया पुन्हा प्रयत्न करा किंवा टाइप करा.',
  micLangMissing: 'या ब्राउझरमध्ये {lang} मध्ये बोलून टाइप करता येत नाही. "या भाषेत बोला:" मध्ये दुसऱ्या भाषेवर टॅप करा, किंवा टाइप करा.',
  noVoice: 'या कॉम्प्युटर / फोनवर {lang} आवाज नाही, म्हणून उत्तर फक्त मजकूर म्हणून दिसते.',

  // Questions
  allQuestions: '📋 सर्व प्रश्न',
  comingSoon: '🔜 लवकरच येत आहे',
  countLine: '{ready} तयार · {soon} लवकरच',
  loadingQuestions: 'प्रश्न लोड करत आहे…',
  questionsFailed: 'प्रश्न लोड करता आले नाहीत.',
  retry: 'पुन्हा प्रयत्न करा',
  ownBillsTag: 'फक्त तुमची बिले',

  // AI messages left this month
  aiLeft: 'या महिन्यात {n} AI संदेश शिल्लक',
  aiLeftOne: 'या महिन्यात 1 AI संदेश शिल्लक',
  aiNoneLeft: 'AI संदेश शिल्लक नाहीत. नवीन संदेश {date} रोजी मिळतील.',

  // Failures
  offline: 'तुम्ही ऑफलाइन आहात. रिपोर्ट स्क्रीनप्रमाणे "AI ला विचारा" साठीही इंटरनेट हवे.',
  networkError: 'सर्व्हरशी संपर्क झाला नाही. कृपया पुन्हा प्रयत्न करा.',

  // Feedback
  feedbackAsk: 'याची मदत झाली का?',
  feedbackYes: 'मदत झाली',
  feedbackNo: 'मदत झाली नाही',
  feedbackThanks: 'तुमच्या अभिप्रायाबद्दल धन्यवाद!',
  feedbackFailed: 'सेव्ह करता आले नाही. पुन्हा प्रयत्न करा.',

  // No screen asks for these yet
  placeholder: 'तुमचा प्रश्न टाइप करा किंवा 🎤 वर टॅप करा',
  mic: 'तुमचा प्रश्न बोला',
  stopMic: 'ऐकणे थांबवा',
  voiceOffBar: 'आवाज बंद आहे',
  voiceTurnOn: 'आवाज सुरू करा',
};
