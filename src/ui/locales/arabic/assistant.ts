export const assistant = {
  // Entry and panel
  askAi: '✨ اسأل AI',
  newTag: 'جديد',
  title: 'اسأل AI',
  subtitle: 'مساعد المبيعات · الإجابات من تقاريرك',
  greet: 'مرحبًا! هذه مبيعات اليوم. اسألني أي شيء عن مبيعاتك 👇',
  today: 'اليوم',
  placeholderNoMic: 'اكتب سؤالك',
  send: 'إرسال',
  close: 'إغلاق',
  listening: 'أستمع… تحدث الآن',
  speaking: 'أتحدث…',
  stop: '■ إيقاف',
  tooLongCount: '{n}/200',

  // Read-aloud and voice
  readAloud: 'القراءة بصوت',
  readAloudOn: 'تُقرأ الإجابات بصوت. انقر للإيقاف',
  readAloudOff: 'لا تُقرأ الإجابات بصوت. انقر للتشغيل',
  speakIn: 'تحدث بـ:',
  speechSet: 'حسنًا، سأستمع الآن بـ {lang}.',
  voiceTitle: '🎤 الصوت',
  voiceBody: 'يحوّل متصفحك الصوت إلى نص (Google في Chrome / Edge). استخدم الأزرار للخصوصية التامة.',
  voiceOk: 'حسنًا',
  voiceTurnOff: 'إيقاف الصوت',
  micBlocked: 'الميكروفون محظور في هذا المتصفح. استخدم الأزرار أو الكتابة.',
  micNoSpeech: 'لم أسمع شيئًا. يرجى المحاولة مرة أخرى أو الكتابة.',
  micLangMissing: 'الكتابة بالصوت بـ {lang} غير متاحة في هذا المتصفح. اضغط على لغة أخرى في "تحدث بـ:"، أو اكتب.',
  noVoice: 'لا يوجد صوت {lang} على هذا الكمبيوتر / الهاتف، لذلك تظهر الإجابة كنص فقط.',

  // Questions
  allQuestions: '📋 كل الأسئلة',
  comingSoon: '🔜 قريبًا',
  countLine: 'الجاهزة: {ready} · قريبًا: {soon}',
  loadingQuestions: 'جارٍ تحميل الأسئلة…',
  questionsFailed: 'تعذّر تحميل الأسئلة.',
  retry: 'حاول مرة أخرى',
  ownBillsTag: 'فواتيرك فقط',

  // AI messages left this month
  aiLeft: 'رسائل AI المتاحة هذا الشهر: {n}',
  aiLeftOne: 'بقيت رسالة AI واحدة هذا الشهر',
  aiNoneLeft: 'نفدت رسائل AI. تحصل على رسائل جديدة في {date}.',

  // Failures
  offline: 'لا يوجد إنترنت. اسأل AI يحتاج إلى الإنترنت، مثل شاشات التقارير.',
  networkError: 'تعذّر الوصول إلى الخادم. يرجى المحاولة مرة أخرى.',

  // Feedback
  feedbackAsk: 'هل كان هذا مفيدًا؟',
  feedbackYes: 'مفيد',
  feedbackNo: 'غير مفيد',
  feedbackThanks: 'شكرًا لرأيك!',
  feedbackFailed: 'تعذّر الحفظ. حاول مرة أخرى.',

  // No screen asks for these yet
  placeholder: 'اكتب سؤالك أو اضغط 🎤',
  mic: 'قل سؤالك',
  stopMic: 'إيقاف الاستماع',
  voiceOffBar: 'الصوت متوقف',
  voiceTurnOn: 'تشغيل الصوت',
};
