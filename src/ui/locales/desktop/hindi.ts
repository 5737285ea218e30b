// Hindi, in the words of the counter: "एंट्री" for anything that uploads, so that nobody thinks of the goods on the shelf.

import type { DesktopTexts } from './english.ts';

export const hindi: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} बिल अपलोड होने बाकी हैं · अपने आप अपलोड होंगे',
  'desktop.waitingToUploadOne': '1 बिल अपलोड होना बाकी है · अपने आप अपलोड होगा',
  'desktop.notUploaded': '{count} बिल 30 मिनट से ज़्यादा समय से अपलोड नहीं हुए · सिंक की समस्याएँ देखें',
  'desktop.notUploadedOne': '1 बिल 30 मिनट से ज़्यादा समय से अपलोड नहीं हुआ · सिंक की समस्याएँ देखें',
  'desktop.needsLook': '{count} एंट्री अपलोड नहीं हुईं: कुछ को सर्वर ने मना कर दिया। कुछ भी खोया नहीं है · सिंक की समस्याएँ देखें',
  'desktop.needsLookOne': '1 एंट्री अपलोड नहीं हुई: सर्वर ने उसे मना कर दिया। कुछ भी खोया नहीं है · सिंक की समस्याएँ देखें',
  'desktop.notUploadedStrip': '{count} बिल अभी अपलोड नहीं हुए ({amount}) – इसमें शामिल नहीं',
  'desktop.notUploadedStripOne': '1 बिल अभी अपलोड नहीं हुआ ({amount}) – इसमें शामिल नहीं',
  'desktop.notUploadedStripRefunds': '{count} रिफ़ंड अभी अपलोड नहीं हुए ({amount}) – इसमें शामिल नहीं',
  'desktop.notUploadedStripRefundsOne': '1 रिफ़ंड अभी अपलोड नहीं हुआ ({amount}) – इसमें शामिल नहीं',
  'desktop.notIncluded': '{count} बिल ({amount}) – इसमें शामिल नहीं',
  'desktop.notIncludedOne': '1 बिल ({amount}) – इसमें शामिल नहीं',
  'desktop.notIncludedRefunds': '{count} रिफ़ंड ({amount}) – इसमें शामिल नहीं',
  'desktop.notIncludedRefundsOne': '1 रिफ़ंड ({amount}) – इसमें शामिल नहीं',
  'desktop.allUploaded': 'सभी बिल अपलोड हो गए',
  'desktop.restartingSync': 'सिंक फिर से शुरू हो रहा है… आपके बिल इस कंप्यूटर पर सुरक्षित हैं।',
  'desktop.openSyncProblems': 'सिंक की समस्याएँ देखें',
  'desktop.serverNotReached': 'अभी सर्वर से संपर्क नहीं हो पा रहा है। संपर्क होते ही सब कुछ अपने आप अपलोड हो जाएगा।',
  'desktop.savedOnThisComputer': 'इस कंप्यूटर पर सेव है',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': '{count} बिल अपलोड करने के लिए फिर से साइन इन करें। वे इस कंप्यूटर पर सुरक्षित हैं।',
  'desktop.signInToUploadOne': '1 बिल अपलोड करने के लिए फिर से साइन इन करें। वह इस कंप्यूटर पर सुरक्षित है।',
  'desktop.signInAgain': 'फिर से साइन इन करें',
  'desktop.sessionEnded': 'आपका साइन इन खत्म हो गया है। फिर से साइन इन करें।',
  'desktop.sessionEndedTitle': 'आप साइन आउट हो गए हैं',
  'desktop.sessionEndedText':
    'आपका साइन इन खत्म हो गया है (खाता ब्लॉक हुआ या बदला गया, या किसी दूसरे डिवाइस पर साइन इन हुआ)। आपके बिल इस कंप्यूटर पर सुरक्षित हैं। उन्हें अपलोड करने के लिए फिर से साइन इन करें।',
  'desktop.later': 'बाद में',
  'desktop.signOutBlockTitle': 'बिल अभी अपलोड नहीं हुए हैं',
  'desktop.signOutUnsent': '{count} बिल अभी अपलोड नहीं हुए · अपलोड करने के लिए इंटरनेट से जुड़ें, या सिंक की समस्याएँ देखें',
  'desktop.signOutUnsentOne': '1 बिल अभी अपलोड नहीं हुआ · अपलोड करने के लिए इंटरनेट से जुड़ें, या सिंक की समस्याएँ देखें',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'अपलोड बाकी',
  'desktop.chipNotUploaded': 'अपलोड नहीं हुआ',
  'desktop.shiftFiguresMissing': 'इस शिफ्ट में दूसरे डिवाइस पर हुई बिक्री यहाँ अभी पता नहीं है। अपलोड पूरे होते ही वह दिखेगी।',
  'desktop.chipNotUploadedYet': 'अभी अपलोड नहीं हुआ',
  'desktop.chipRejected': 'सर्वर ने मना किया',

  // Answers of the data worker
  'desktop.needsInternet': 'इसके लिए इंटरनेट चाहिए। आप बिक्री जारी रख सकते हैं; बिल इस कंप्यूटर पर सेव होते हैं।',
  'desktop.needsInternetWrite': 'आइटम और सेटिंग्स बदलने के लिए इंटरनेट चाहिए। आप बिक्री जारी रख सकते हैं।',
  'desktop.needsInternetSignIn': 'इंटरनेट नहीं है। साइन इन करने के लिए इंटरनेट चाहिए; इंटरनेट से जुड़कर फिर से कोशिश करें।',
  'desktop.needsInternetSwitch': 'दूसरे बिज़नेस पर जाने के लिए इंटरनेट चाहिए। इंटरनेट से जुड़कर फिर से कोशिश करें।',
  'desktop.needsInternetAddBusiness': 'इंटरनेट नहीं है। बिज़नेस जोड़ने के लिए इंटरनेट चाहिए; इंटरनेट से जुड़कर फिर से कोशिश करें।',
  'desktop.needsInternetReports': 'रिपोर्ट सर्वर से आती हैं। इंटरनेट से जुड़कर फिर से कोशिश करें। बिक्री बिना इंटरनेट भी चलती है।',
  'desktop.needsInternetLoyalty':
    'लॉयल्टी पॉइंट इस्तेमाल करने के लिए इंटरनेट चाहिए। किसी और तरीके से भुगतान लें, या इंटरनेट से जुड़कर फिर से कोशिश करें।',
  'desktop.checkClock': 'सर्वर से सुरक्षित कनेक्शन नहीं हो रहा है। इस कंप्यूटर की तारीख और समय जाँचें, फिर से कोशिश करें।',
  'desktop.notTrusted':
    'सर्वर से सुरक्षित कनेक्शन नहीं हो रहा है: कोई एंटीवायरस प्रोग्राम या यह नेटवर्क बीच में डेटा पढ़ रहा है। कृपया इस कंप्यूटर की देखभाल करने वाले से पूछें।',
  'desktop.reauth': 'आगे बढ़ने के लिए फिर से साइन इन करें। आपके बिल इस कंप्यूटर पर सुरक्षित हैं।',
  'desktop.noSession': 'कृपया साइन इन करें।',
  'desktop.forbidden': 'आपको यह करने की अनुमति नहीं है। कृपया बिज़नेस के मालिक से पूछें।',
  'desktop.badRequest': 'इस कंप्यूटर पर यह करने की अनुमति नहीं है।',
  'desktop.localFailed': 'इस कंप्यूटर पर सेव नहीं हो सका। कुछ भी सेव नहीं हुआ; कृपया फिर से कोशिश करें।',
  'desktop.serverBusy': 'सर्वर व्यस्त है। कुछ भी सेव नहीं हुआ; कृपया थोड़ी देर में फिर से कोशिश करें।',
  'desktop.registerRefused': 'सर्वर ने पिछले रजिस्टर को मना कर दिया। सिंक की समस्याएँ देखें।',
  'desktop.rateLimited': 'बहुत बार कोशिश हो चुकी है। कृपया कुछ मिनट रुककर फिर से कोशिश करें।',
  'desktop.notOnDesktop': 'यह डेस्कटॉप ऐप में उपलब्ध नहीं है।',
  'desktop.maybeSaved':
    'सर्वर ने जवाब देने में बहुत देर लगाई। हो सकता है यह सेव हो गया हो - जाँच हो रही है। दोबारा सेव करने से पहले कृपया सूची देख लें।',
  'desktop.stillChecking':
    'अभी जाँच हो रही है कि आपने पिछली बार जो सेव किया, वह सर्वर तक पहुँचा या नहीं। कृपया एक मिनट रुकें, फिर दोबारा सेव करने से पहले सूची देख लें।',
  'desktop.alreadySaved': 'यह सर्वर पर पहले ही सेव हो चुका था। कुछ भी दो बार नहीं जुड़ा।',
  'desktop.stockCheck': 'हो सकता है स्टॉक का पिछला बदलाव सेव हो चुका हो। पहले इस आइटम का स्टॉक देखें; बदलाव न दिखे, तभी दोबारा सेव करें।',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'इंटरनेट चाहिए',
  'desktop.needsInternetOpensOnline': 'इंटरनेट आते ही यह खुल जाएगा। आप बिक्री जारी रख सकते हैं।',
  'desktop.backToSales': 'बिक्री पर वापस जाएँ',

  // Updates
  'desktop.updateAvailable': 'नया वर्ज़न {version} आ गया है',
  'desktop.updateMust': 'नया वर्ज़न {version}: कृपया जल्दी अपडेट करें। आप बिक्री जारी रख सकते हैं; इस कंप्यूटर से कुछ भी नहीं हटेगा।',
  'desktop.updateDownloading': 'वर्ज़न {version} डाउनलोड हो रहा है… {percent}%। आप बिक्री जारी रख सकते हैं।',
  'desktop.updateReady':
    'वर्ज़न {version} तैयार है। अपडेट करने के लिए ऐप फिर से चालू करें (लगभग एक मिनट)। जो बिल अभी अपलोड नहीं हुए, वे इस कंप्यूटर पर सुरक्षित रहेंगे।',
  'desktop.updateBlocks':
    'यह वर्ज़न बहुत पुराना है: इंटरनेट चालू होने पर नए बिल के लिए वर्ज़न {version} चाहिए। अभी अपडेट करें। बिना इंटरनेट बिक्री कभी नहीं रुकती।',
  'desktop.updateGraceEnds': 'ऑनलाइन नए बिल बनते रहें, इसके लिए {date} से पहले अपडेट करें।',
  'desktop.updateDownload': 'डाउनलोड करें',
  'desktop.updateLater': 'बाद में',
  'desktop.updateRestart': 'अपडेट के लिए फिर से चालू करें',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'नया क्या है',
  'desktop.whatsNewTitle': '{version} में नया क्या है',
  'desktop.noNotes': 'इस वर्ज़न के बारे में कोई जानकारी नहीं है।',
  'desktop.learnMore': 'और जानें',
  'desktop.close': 'बंद करें',
  'desktop.syncProblems': 'सिंक की समस्याएँ',
  'desktop.checkForUpdates': 'अपडेट देखें',
  'desktop.checking': 'जाँच हो रही है…',
  'desktop.upToDate': 'आपके पास सबसे नया वर्ज़न है।',
  'desktop.checkFailed': 'अभी अपडेट नहीं देखा जा सका। इससे बिक्री पर कोई असर नहीं पड़ता।',
  'desktop.checkOffline': 'इंटरनेट चाहिए। इंटरनेट से जुड़कर फिर से कोशिश करें।',
  'desktop.aboutTitle': 'Zelmar POS के बारे में',
  'desktop.aboutVersion': 'वर्ज़न {version}',
  'desktop.aboutProfile': 'प्रोफ़ाइल: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'इस कंप्यूटर का रसीद प्रिंटर',
  'desktop.printerCardHelp': 'रसीदें बिना पूछे इसी प्रिंटर पर प्रिंट होती हैं। यह सेटिंग सिर्फ़ इसी कंप्यूटर पर सेव रहती है।',
  'desktop.printerChoose': 'रसीद प्रिंटर',
  'desktop.printerLoading': 'प्रिंटर लोड हो रहे हैं…',
  'desktop.printerNotChosen': 'अभी नहीं चुना गया (प्रिंट विंडो खुलेगी)',
  'desktop.printerDialog': 'हर बार प्रिंट विंडो दिखाएँ',
  'desktop.printerWindowsDefault': 'Windows का डिफ़ॉल्ट प्रिंटर',
  'desktop.printerNetwork': 'नेटवर्क या शेयर किया हुआ प्रिंटर (प्रिंटर सेटिंग्स फ़ाइल)',
  'desktop.printerSaved': 'प्रिंटर सेव हो गया।',
  'desktop.printerSettingsFile': 'प्रिंटर सेटिंग्स फ़ाइल खोलें',
  'desktop.printerNetworkHelp': 'नेटवर्क (LAN) या शेयर किया हुआ ESC/POS प्रिंटर और कैश ड्रॉअर: इन्हें प्रिंटर सेटिंग्स फ़ाइल में सेट करें।',
  'desktop.testPrint': 'टेस्ट प्रिंट',
  'desktop.openDrawer': 'कैश ड्रॉअर खोलें',
  'desktop.printShiftReport': 'शिफ्ट रिपोर्ट प्रिंट करें',
  'desktop.saveLastReceiptPdf': 'पिछली रसीद PDF में सेव करें',
  'desktop.printSent': 'प्रिंटर को भेज दिया।',
  'desktop.drawerSent': 'कैश ड्रॉअर को भेज दिया।',
});
