// Marathi, in the words of the counter: "नोंद" for anything that uploads, so that nobody thinks of the goods on the shelf.

import type { DesktopTexts } from './english.ts';

export const marathi: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} बिले अपलोड व्हायची आहेत · आपोआप अपलोड होतील',
  'desktop.waitingToUploadOne': '1 बिल अपलोड व्हायचे आहे · आपोआप अपलोड होईल',
  'desktop.notUploaded': '{count} बिले 30 मिनिटांहून जास्त वेळ अपलोड झालेली नाहीत · सिंकच्या अडचणी पाहा',
  'desktop.notUploadedOne': '1 बिल 30 मिनिटांहून जास्त वेळ अपलोड झालेले नाही · सिंकच्या अडचणी पाहा',
  'desktop.needsLook': '{count} नोंदी अपलोड झाल्या नाहीत: त्यातील काही सर्व्हरने नाकारल्या. काहीही हरवलेले नाही · सिंकच्या अडचणी पाहा',
  'desktop.needsLookOne': '1 नोंद अपलोड झाली नाही: सर्व्हरने ती नाकारली. काहीही हरवलेले नाही · सिंकच्या अडचणी पाहा',
  'desktop.notUploadedStrip': '{count} बिले अजून अपलोड झाली नाहीत ({amount}) – यात धरलेली नाहीत',
  'desktop.notUploadedStripOne': '1 बिल अजून अपलोड झाले नाही ({amount}) – यात धरलेले नाही',
  'desktop.notUploadedStripRefunds': '{count} रिफंड अजून अपलोड झाले नाहीत ({amount}) – यात धरलेले नाहीत',
  'desktop.notUploadedStripRefundsOne': '1 रिफंड अजून अपलोड झाला नाही ({amount}) – यात धरलेला नाही',
  'desktop.notIncluded': '{count} बिले ({amount}) – यात धरलेली नाहीत',
  'desktop.notIncludedOne': '1 बिल ({amount}) – यात धरलेले नाही',
  'desktop.notIncludedRefunds': '{count} रिफंड ({amount}) – यात धरलेले नाहीत',
  'desktop.notIncludedRefundsOne': '1 रिफंड ({amount}) – यात धरलेला नाही',
  'desktop.allUploaded': 'सर्व बिले अपलोड झाली',
  'desktop.restartingSync': 'सिंक पुन्हा सुरू होत आहे… तुमची बिले या कॉम्प्युटरवर सुरक्षित आहेत.',
  'desktop.openSyncProblems': 'सिंकच्या अडचणी पाहा',
  'desktop.serverNotReached': 'आत्ता सर्व्हरशी संपर्क होत नाही. संपर्क होताच सर्व काही आपोआप अपलोड होईल.',
  'desktop.savedOnThisComputer': 'या कॉम्प्युटरवर सेव्ह आहे',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': '{count} बिले अपलोड करण्यासाठी पुन्हा साइन इन करा. ती या कॉम्प्युटरवर सुरक्षित आहेत.',
  'desktop.signInToUploadOne': '1 बिल अपलोड करण्यासाठी पुन्हा साइन इन करा. ते या कॉम्प्युटरवर सुरक्षित आहे.',
  'desktop.signInAgain': 'पुन्हा साइन इन करा',
  'desktop.sessionEnded': 'तुमचे साइन इन संपले आहे. पुन्हा साइन इन करा.',
  'desktop.sessionEndedTitle': 'तुम्ही साइन आउट झाला आहात',
  'desktop.sessionEndedText':
    'तुमचे साइन इन संपले आहे (खाते ब्लॉक झाले किंवा बदलले, किंवा दुसऱ्या डिव्हाइसवर साइन इन झाले). तुमची बिले या कॉम्प्युटरवर सुरक्षित आहेत. ती अपलोड करण्यासाठी पुन्हा साइन इन करा.',
  'desktop.later': 'नंतर',
  'desktop.signOutBlockTitle': 'बिले अजून अपलोड झालेली नाहीत',
  'desktop.signOutUnsent': '{count} बिले अजून अपलोड झाली नाहीत · अपलोड करण्यासाठी इंटरनेट जोडा, किंवा सिंकच्या अडचणी पाहा',
  'desktop.signOutUnsentOne': '1 बिल अजून अपलोड झाले नाही · अपलोड करण्यासाठी इंटरनेट जोडा, किंवा सिंकच्या अडचणी पाहा',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'अपलोड बाकी',
  'desktop.chipNotUploaded': 'अपलोड झाले नाही',
  'desktop.shiftFiguresMissing': 'या शिफ्टमध्ये दुसऱ्या डिव्हाइसवर झालेली विक्री येथे अजून माहीत नाही. अपलोड पूर्ण होताच ती दिसेल.',
  'desktop.chipNotUploadedYet': 'अजून अपलोड झाले नाही',
  'desktop.chipRejected': 'सर्व्हरने नाकारले',

  // Answers of the data worker
  'desktop.needsInternet': 'यासाठी इंटरनेट हवे. तुम्ही विक्री सुरू ठेवू शकता; बिले या कॉम्प्युटरवर सेव्ह होतात.',
  'desktop.needsInternetWrite': 'आयटम आणि सेटिंग्ज बदलण्यासाठी इंटरनेट हवे. तुम्ही विक्री सुरू ठेवू शकता.',
  'desktop.needsInternetSignIn': 'इंटरनेट नाही. साइन इन करण्यासाठी इंटरनेट हवे; इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  'desktop.needsInternetSwitch': 'दुसऱ्या व्यवसायावर जाण्यासाठी इंटरनेट हवे. इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  'desktop.needsInternetAddBusiness': 'इंटरनेट नाही. व्यवसाय जोडण्यासाठी इंटरनेट हवे; इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  'desktop.needsInternetReports': 'रिपोर्ट सर्व्हरवरून येतात. इंटरनेट जोडून पुन्हा प्रयत्न करा. विक्री इंटरनेटशिवायही चालते.',
  'desktop.needsInternetLoyalty': 'लॉयल्टी पॉइंट वापरण्यासाठी इंटरनेट हवे. दुसऱ्या प्रकारे पेमेंट घ्या, किंवा इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  'desktop.checkClock': 'सर्व्हरशी सुरक्षित कनेक्शन नाही. या कॉम्प्युटरची तारीख आणि वेळ तपासा आणि पुन्हा प्रयत्न करा.',
  'desktop.notTrusted':
    'सर्व्हरशी सुरक्षित कनेक्शन नाही: अँटीव्हायरस प्रोग्राम किंवा हे नेटवर्क मध्येच डेटा वाचत आहे. कृपया या कॉम्प्युटरची देखभाल करणाऱ्यांना विचारा.',
  'desktop.reauth': 'पुढे जाण्यासाठी पुन्हा साइन इन करा. तुमची बिले या कॉम्प्युटरवर सुरक्षित आहेत.',
  'desktop.noSession': 'कृपया साइन इन करा.',
  'desktop.forbidden': 'तुम्हाला हे करण्याची परवानगी नाही. कृपया व्यवसायाच्या मालकांना विचारा.',
  'desktop.badRequest': 'या कॉम्प्युटरवर हे करण्याची परवानगी नाही.',
  'desktop.localFailed': 'या कॉम्प्युटरवर सेव्ह करता आले नाही. काहीही सेव्ह झाले नाही; कृपया पुन्हा प्रयत्न करा.',
  'desktop.serverBusy': 'सर्व्हर व्यस्त आहे. काहीही सेव्ह झाले नाही; कृपया थोड्या वेळाने पुन्हा प्रयत्न करा.',
  'desktop.registerRefused': 'सर्व्हरने मागील रजिस्टर नाकारले. सिंकच्या अडचणी पाहा.',
  'desktop.rateLimited': 'खूप वेळा प्रयत्न झाला आहे. कृपया काही मिनिटे थांबून पुन्हा प्रयत्न करा.',
  'desktop.notOnDesktop': 'हे डेस्कटॉप ॲपमध्ये उपलब्ध नाही.',
  'desktop.maybeSaved': 'सर्व्हरने उत्तर द्यायला खूप वेळ घेतला. हे कदाचित सेव्ह झाले असेल - तपासत आहोत. पुन्हा सेव्ह करण्याआधी कृपया यादी पाहा.',
  'desktop.stillChecking':
    'तुम्ही शेवटी सेव्ह केलेले सर्व्हरपर्यंत पोहोचले का, हे अजून तपासत आहोत. कृपया एक मिनिट थांबा, मग पुन्हा सेव्ह करण्याआधी यादी पाहा.',
  'desktop.alreadySaved': 'हे सर्व्हरवर आधीच सेव्ह झाले होते. काहीही दोनदा जोडले गेले नाही.',
  'desktop.stockCheck': 'स्टॉकमधील शेवटचा बदल कदाचित आधीच सेव्ह झाला असेल. आधी या आयटमचा स्टॉक पाहा; बदल दिसत नसेल तरच पुन्हा सेव्ह करा.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'इंटरनेट हवे',
  'desktop.needsInternetOpensOnline': 'इंटरनेट आले की हे उघडेल. तुम्ही विक्री सुरू ठेवू शकता.',
  'desktop.backToSales': 'विक्रीकडे परत जा',

  // Updates
  'desktop.updateAvailable': 'नवीन आवृत्ती {version} आली आहे',
  'desktop.updateMust': 'नवीन आवृत्ती {version}: कृपया लवकर अपडेट करा. तुम्ही विक्री सुरू ठेवू शकता; या कॉम्प्युटरवरून काहीही हटवले जाणार नाही.',
  'desktop.updateDownloading': 'आवृत्ती {version} डाउनलोड होत आहे… {percent}%. तुम्ही विक्री सुरू ठेवू शकता.',
  'desktop.updateReady':
    'आवृत्ती {version} तयार आहे. अपडेट करण्यासाठी ॲप पुन्हा सुरू करा (साधारण एक मिनिट). अजून अपलोड न झालेली बिले या कॉम्प्युटरवर सुरक्षित राहतील.',
  'desktop.updateBlocks':
    'ही आवृत्ती खूप जुनी आहे: इंटरनेट सुरू असताना नवीन बिलांसाठी आवृत्ती {version} हवी. आत्ताच अपडेट करा. इंटरनेटशिवाय विक्री कधीच थांबत नाही.',
  'desktop.updateGraceEnds': 'ऑनलाइन नवीन बिले थांबू नयेत म्हणून {date} च्या आधी अपडेट करा.',
  'desktop.updateDownload': 'डाउनलोड करा',
  'desktop.updateLater': 'नंतर',
  'desktop.updateRestart': 'अपडेटसाठी पुन्हा सुरू करा',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'नवीन काय',
  'desktop.whatsNewTitle': '{version} मध्ये नवीन काय',
  'desktop.noNotes': 'या आवृत्तीबद्दल माहिती नाही.',
  'desktop.learnMore': 'अधिक जाणून घ्या',
  'desktop.close': 'बंद करा',
  'desktop.syncProblems': 'सिंकच्या अडचणी',
  'desktop.checkForUpdates': 'अपडेट तपासा',
  'desktop.checking': 'तपासत आहे…',
  'desktop.upToDate': 'तुमच्याकडे सर्वात नवीन आवृत्ती आहे.',
  'desktop.checkFailed': 'आत्ता अपडेट तपासता आले नाही. विक्रीवर काहीही परिणाम नाही.',
  'desktop.checkOffline': 'इंटरनेट हवे. इंटरनेट जोडून पुन्हा प्रयत्न करा.',
  'desktop.aboutTitle': 'Zelmar POS विषयी',
  'desktop.aboutVersion': 'आवृत्ती {version}',
  'desktop.aboutProfile': 'प्रोफाइल: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'या कॉम्प्युटरचा पावती प्रिंटर',
  'desktop.printerCardHelp': 'पावत्या न विचारता याच प्रिंटरवर प्रिंट होतात. ही सेटिंग फक्त याच कॉम्प्युटरवर सेव्ह राहते.',
  'desktop.printerChoose': 'पावती प्रिंटर',
  'desktop.printerLoading': 'प्रिंटर लोड होत आहेत…',
  'desktop.printerNotChosen': 'अजून निवडला नाही (प्रिंट विंडो उघडेल)',
  'desktop.printerDialog': 'दर वेळी प्रिंट विंडो दाखवा',
  'desktop.printerWindowsDefault': 'Windows चा डीफॉल्ट प्रिंटर',
  'desktop.printerNetwork': 'नेटवर्क किंवा शेअर केलेला प्रिंटर (प्रिंटर सेटिंग्ज फाइल)',
  'desktop.printerSaved': 'प्रिंटर सेव्ह झाला.',
  'desktop.printerSettingsFile': 'प्रिंटर सेटिंग्ज फाइल उघडा',
  'desktop.printerNetworkHelp': 'नेटवर्क (LAN) किंवा शेअर केलेला ESC/POS प्रिंटर आणि कॅश ड्रॉवर: हे प्रिंटर सेटिंग्ज फाइलमध्ये सेट करा.',
  'desktop.testPrint': 'टेस्ट प्रिंट',
  'desktop.openDrawer': 'कॅश ड्रॉवर उघडा',
  'desktop.printShiftReport': 'शिफ्ट रिपोर्ट प्रिंट करा',
  'desktop.saveLastReceiptPdf': 'शेवटची पावती PDF मध्ये सेव्ह करा',
  'desktop.printSent': 'प्रिंटरला पाठवले.',
  'desktop.drawerSent': 'कॅश ड्रॉवरला पाठवले.',
});
