export const assistant = {
  // Entry and panel
  askAi: '✨ AIని అడగండి',
  newTag: 'కొత్తది',
  title: 'AIని అడగండి',
  subtitle: 'అమ్మకాల సహాయకం · మీ రిపోర్టుల నుండి జవాబులు',
  greet: 'నమస్కారం! ఇవి ఈరోజు అమ్మకాలు. మీ అమ్మకాల గురించి ఏదైనా అడగండి 👇',
  today: 'ఈరోజు',
  placeholderNoMic: 'మీ ప్రశ్న టైప్ చేయండి',
  send: 'పంపు',
  close: 'మూసివేయండి',
  listening: 'వింటోంది… ఇప్పుడు మాట్లాడండి',
  speaking: 'మాట్లాడుతోంది…',
  stop: '■ ఆపండి',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'చదివి వినిపించు',
  readAloudOn: 'జవాబులు చదివి వినిపిస్తుంది. ఆఫ్ చేయడానికి నొక్కండి',
  readAloudOff: 'జవాబులు చదివి వినిపించదు. ఆన్ చేయడానికి నొక్కండి',
  speakIn: 'ఈ భాషలో మాట్లాడండి:',
  speechSet: 'సరే, ఇకపై {lang}లో వింటాను.',
  voiceTitle: '🎤 వాయిస్',
  voiceBody: 'మీ బ్రౌజర్ వాయిస్‌ను టెక్స్ట్‌గా మారుస్తుంది (Chrome / Edgeలో Google). పూర్తి గోప్యత కావాలంటే బటన్‌లు వాడండి.',
  voiceOk: 'సరే',
  voiceTurnOff: 'వాయిస్ ఆఫ్ చేయండి',
  micBlocked: 'ఈ బ్రౌజర్‌లో మైక్రోఫోన్ బ్లాక్ అయింది. బటన్‌లు వాడండి లేదా టైప్ చేయండి.',
  micNoSpeech: 'ఏమీ వినిపించలేదు. దయచేసి మళ్లీ ప్రయత్నించండి లేదా టైప్ చేయండి.',
  micLangMissing: 'ఈ బ్రౌజర్‌లో {lang} వాయిస్ టైపింగ్ లేదు. "ఈ భాషలో మాట్లాడండి:" దగ్గర వేరే భాష నొక్కండి, లేదా టైప్ చేయండి.',
  noVoice: 'ఈ కంప్యూటర్ / ఫోన్‌లో {lang} వాయిస్ లేదు, అందుకే జవాబు టెక్స్ట్‌గా మాత్రమే కనిపిస్తుంది.',

  // Questions
  allQuestions: '📋 అన్ని ప్రశ్నలు',
  comingSoon: '🔜 త్వరలో వస్తుంది',
  countLine: '{ready} సిద్ధం · {soon} త్వరలో వస్తాయి',
  loadingQuestions: 'ప్రశ్నలు లోడ్ అవుతున్నాయి…',
  questionsFailed: 'ప్రశ్నలు లోడ్ కాలేదు.',
  retry: 'మళ్లీ ప్రయత్నించండి',
  ownBillsTag: 'మీ బిల్లులు మాత్రమే',

  // AI messages left this month
  aiLeft: 'ఈ నెల ఇంకా {n} AI సందేశాలు ఉన్నాయి',
  aiLeftOne: 'ఈ నెల ఇంకా 1 AI సందేశం ఉంది',
  aiNoneLeft: 'AI సందేశాలు అయిపోయాయి. కొత్తవి {date}న వస్తాయి.',

  // Failures
  offline: 'ఇంటర్నెట్ లేదు. రిపోర్టుల స్క్రీన్‌ల లాగే "AIని అడగండి"కి కూడా ఇంటర్నెట్ కావాలి.',
  networkError: 'సర్వర్ అందుబాటులో లేదు. దయచేసి మళ్లీ ప్రయత్నించండి.',

  // Feedback
  feedbackAsk: 'ఇది ఉపయోగపడిందా?',
  feedbackYes: 'ఉపయోగపడింది',
  feedbackNo: 'ఉపయోగపడలేదు',
  feedbackThanks: 'మీ అభిప్రాయానికి ధన్యవాదాలు!',
  feedbackFailed: 'సేవ్ కాలేదు. మళ్లీ ప్రయత్నించండి.',

  // No screen asks for these yet
  placeholder: 'మీ ప్రశ్న టైప్ చేయండి లేదా 🎤 నొక్కండి',
  mic: 'మీ ప్రశ్న మాట్లాడండి',
  stopMic: 'వినడం ఆపండి',
  voiceOffBar: 'వాయిస్ ఆఫ్‌లో ఉంది',
  voiceTurnOn: 'వాయిస్ ఆన్ చేయండి',
};
