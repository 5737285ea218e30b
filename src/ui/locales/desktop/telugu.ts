// Telugu, in the words of the counter: "ఎంట్రీ" for anything that uploads, so that nobody thinks of the goods on the shelf.

import type { DesktopTexts } from './english.ts';

export const telugu: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} బిల్లులు అప్‌లోడ్ కావాల్సి ఉన్నాయి · వాటంతట అవే అప్‌లోడ్ అవుతాయి',
  'desktop.waitingToUploadOne': '1 బిల్లు అప్‌లోడ్ కావాల్సి ఉంది · దానంతట అదే అప్‌లోడ్ అవుతుంది',
  'desktop.notUploaded': '{count} బిల్లులు 30 నిమిషాలకు పైగా అప్‌లోడ్ కాలేదు · సింక్ సమస్యలు చూడండి',
  'desktop.notUploadedOne': '1 బిల్లు 30 నిమిషాలకు పైగా అప్‌లోడ్ కాలేదు · సింక్ సమస్యలు చూడండి',
  'desktop.needsLook': '{count} ఎంట్రీలు అప్‌లోడ్ కాలేదు: కొన్నింటిని సర్వర్ అంగీకరించలేదు. ఏదీ పోలేదు · సింక్ సమస్యలు చూడండి',
  'desktop.needsLookOne': '1 ఎంట్రీ అప్‌లోడ్ కాలేదు: సర్వర్ దాన్ని అంగీకరించలేదు. ఏదీ పోలేదు · సింక్ సమస్యలు చూడండి',
  'desktop.notUploadedStrip': '{count} బిల్లులు ఇంకా అప్‌లోడ్ కాలేదు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notUploadedStripOne': '1 బిల్లు ఇంకా అప్‌లోడ్ కాలేదు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notUploadedStripRefunds': '{count} రీఫండ్‌లు ఇంకా అప్‌లోడ్ కాలేదు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notUploadedStripRefundsOne': '1 రీఫండ్ ఇంకా అప్‌లోడ్ కాలేదు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notIncluded': '{count} బిల్లులు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notIncludedOne': '1 బిల్లు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notIncludedRefunds': '{count} రీఫండ్‌లు ({amount}) – ఇందులో కలపలేదు',
  'desktop.notIncludedRefundsOne': '1 రీఫండ్ ({amount}) – ఇందులో కలపలేదు',
  'desktop.allUploaded': 'అన్ని బిల్లులు అప్‌లోడ్ అయ్యాయి',
  'desktop.restartingSync': 'సింక్ మళ్లీ మొదలవుతోంది… మీ బిల్లులు ఈ కంప్యూటర్‌లో భద్రంగా ఉన్నాయి.',
  'desktop.openSyncProblems': 'సింక్ సమస్యలు చూడండి',
  'desktop.serverNotReached': 'ఇప్పుడు సర్వర్ అందుబాటులో లేదు. అది తిరిగి రాగానే అన్నీ వాటంతట అవే అప్‌లోడ్ అవుతాయి.',
  'desktop.savedOnThisComputer': 'ఈ కంప్యూటర్‌లో సేవ్ అయింది',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': '{count} బిల్లులు అప్‌లోడ్ చేయడానికి మళ్లీ సైన్ ఇన్ చేయండి. అవి ఈ కంప్యూటర్‌లో భద్రంగా ఉన్నాయి.',
  'desktop.signInToUploadOne': '1 బిల్లు అప్‌లోడ్ చేయడానికి మళ్లీ సైన్ ఇన్ చేయండి. అది ఈ కంప్యూటర్‌లో భద్రంగా ఉంది.',
  'desktop.signInAgain': 'మళ్లీ సైన్ ఇన్ చేయండి',
  'desktop.sessionEnded': 'మీ సైన్ ఇన్ ముగిసింది. మళ్లీ సైన్ ఇన్ చేయండి.',
  'desktop.sessionEndedTitle': 'మీరు సైన్ అవుట్ అయ్యారు',
  'desktop.sessionEndedText':
    'మీ సైన్ ఇన్ ముగిసింది (ఖాతా బ్లాక్ అయింది లేదా మారింది, లేదా వేరే పరికరంలో సైన్ ఇన్ అయ్యారు). మీ బిల్లులు ఈ కంప్యూటర్‌లో భద్రంగా ఉంటాయి. వాటిని అప్‌లోడ్ చేయడానికి మళ్లీ సైన్ ఇన్ చేయండి.',
  'desktop.later': 'తర్వాత',
  'desktop.signOutBlockTitle': 'బిల్లులు ఇంకా అప్‌లోడ్ కాలేదు',
  'desktop.signOutUnsent': '{count} బిల్లులు ఇంకా అప్‌లోడ్ కాలేదు · అప్‌లోడ్ చేయడానికి ఇంటర్నెట్‌కు కనెక్ట్ అవ్వండి, లేదా సింక్ సమస్యలు చూడండి',
  'desktop.signOutUnsentOne': '1 బిల్లు ఇంకా అప్‌లోడ్ కాలేదు · అప్‌లోడ్ చేయడానికి ఇంటర్నెట్‌కు కనెక్ట్ అవ్వండి, లేదా సింక్ సమస్యలు చూడండి',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'అప్‌లోడ్ పెండింగ్',
  'desktop.chipNotUploaded': 'అప్‌లోడ్ కాలేదు',
  'desktop.shiftFiguresMissing': 'ఈ షిఫ్ట్‌లో మరో పరికరంలో జరిగిన అమ్మకాలు ఇక్కడ ఇంకా తెలియవు. అప్‌లోడ్‌లు పూర్తయ్యాక అవి కనిపిస్తాయి.',
  'desktop.chipNotUploadedYet': 'ఇంకా అప్‌లోడ్ కాలేదు',
  'desktop.chipRejected': 'సర్వర్ అంగీకరించలేదు',

  // Answers of the data worker
  'desktop.needsInternet': 'దీనికి ఇంటర్నెట్ కావాలి. మీరు అమ్మకాలు కొనసాగించవచ్చు; బిల్లులు ఈ కంప్యూటర్‌లో సేవ్ అవుతాయి.',
  'desktop.needsInternetWrite': 'ఐటమ్‌లు, సెట్టింగ్‌లు మార్చడానికి ఇంటర్నెట్ కావాలి. మీరు అమ్మకాలు కొనసాగించవచ్చు.',
  'desktop.needsInternetSignIn': 'ఇంటర్నెట్ లేదు. సైన్ ఇన్ చేయడానికి ఇంటర్నెట్ కావాలి; కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  'desktop.needsInternetSwitch': 'వేరే వ్యాపారానికి మారడానికి ఇంటర్నెట్ కావాలి. కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  'desktop.needsInternetAddBusiness': 'ఇంటర్నెట్ లేదు. వ్యాపారం జోడించడానికి ఇంటర్నెట్ కావాలి; కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  'desktop.needsInternetReports': 'రిపోర్టులు సర్వర్ నుండి వస్తాయి. ఇంటర్నెట్‌కు కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి. ఇంటర్నెట్ లేకపోయినా అమ్మకాలు చేయవచ్చు.',
  'desktop.needsInternetLoyalty': 'లాయల్టీ పాయింట్లు వాడడానికి ఇంటర్నెట్ కావాలి. వేరే విధంగా చెల్లింపు తీసుకోండి, లేదా కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  'desktop.checkClock': 'సర్వర్‌తో సురక్షితమైన కనెక్షన్ లేదు. ఈ కంప్యూటర్ తేదీ, సమయం సరిచూసి మళ్లీ ప్రయత్నించండి.',
  'desktop.notTrusted':
    'సర్వర్‌తో సురక్షితమైన కనెక్షన్ లేదు: యాంటీవైరస్ ప్రోగ్రామ్ లేదా ఈ నెట్‌వర్క్ మధ్యలో డేటాను చదువుతోంది. దయచేసి ఈ కంప్యూటర్‌ను చూసుకునే వారిని అడగండి.',
  'desktop.reauth': 'కొనసాగించడానికి మళ్లీ సైన్ ఇన్ చేయండి. మీ బిల్లులు ఈ కంప్యూటర్‌లో భద్రంగా ఉన్నాయి.',
  'desktop.noSession': 'దయచేసి సైన్ ఇన్ చేయండి.',
  'desktop.forbidden': 'ఇది చేయడానికి మీకు అనుమతి లేదు. దయచేసి వ్యాపార యజమానిని అడగండి.',
  'desktop.badRequest': 'ఈ కంప్యూటర్‌లో ఇది చేయడానికి అనుమతి లేదు.',
  'desktop.localFailed': 'ఈ కంప్యూటర్‌లో సేవ్ చేయలేకపోయాం. ఏదీ సేవ్ కాలేదు; దయచేసి మళ్లీ ప్రయత్నించండి.',
  'desktop.serverBusy': 'సర్వర్ బిజీగా ఉంది. ఏదీ సేవ్ కాలేదు; దయచేసి కాసేపటి తర్వాత మళ్లీ ప్రయత్నించండి.',
  'desktop.registerRefused': 'సర్వర్ మునుపటి రిజిస్టర్‌ను అంగీకరించలేదు. సింక్ సమస్యలు చూడండి.',
  'desktop.rateLimited': 'చాలాసార్లు ప్రయత్నించారు. దయచేసి కొన్ని నిమిషాలు ఆగి మళ్లీ ప్రయత్నించండి.',
  'desktop.notOnDesktop': 'ఇది డెస్క్‌టాప్ యాప్‌లో అందుబాటులో లేదు.',
  'desktop.maybeSaved': 'సర్వర్ జవాబు ఇవ్వడానికి చాలా సమయం తీసుకుంది. ఇది సేవ్ అయి ఉండవచ్చు - చూస్తున్నాం. మళ్లీ సేవ్ చేసే ముందు దయచేసి జాబితా చూడండి.',
  'desktop.stillChecking': 'మీరు చివరిగా సేవ్ చేసినది సర్వర్‌కు చేరిందా అని ఇంకా చూస్తున్నాం. దయచేసి ఒక నిమిషం ఆగి, మళ్లీ సేవ్ చేసే ముందు జాబితా చూడండి.',
  'desktop.alreadySaved': 'ఇది ముందే సర్వర్‌లో సేవ్ అయింది. ఏదీ రెండుసార్లు చేరలేదు.',
  'desktop.stockCheck': 'చివరి స్టాక్ మార్పు ఇప్పటికే సేవ్ అయి ఉండవచ్చు. ముందు ఈ ఐటమ్ స్టాక్ చూడండి; మార్పు కనిపించకపోతేనే మళ్లీ సేవ్ చేయండి.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'ఇంటర్నెట్ కావాలి',
  'desktop.needsInternetOpensOnline': 'ఇంటర్నెట్ రాగానే ఇది తెరుచుకుంటుంది. మీరు అమ్మకాలు కొనసాగించవచ్చు.',
  'desktop.backToSales': 'అమ్మకాలకు తిరిగి వెళ్లండి',

  // Updates
  'desktop.updateAvailable': 'కొత్త వెర్షన్ {version} వచ్చింది',
  'desktop.updateMust': 'కొత్త వెర్షన్ {version}: దయచేసి త్వరగా అప్‌డేట్ చేయండి. మీరు అమ్మకాలు కొనసాగించవచ్చు; ఈ కంప్యూటర్‌లో ఉన్నవేవీ పోవు.',
  'desktop.updateDownloading': 'వెర్షన్ {version} డౌన్‌లోడ్ అవుతోంది… {percent}%. మీరు అమ్మకాలు కొనసాగించవచ్చు.',
  'desktop.updateReady':
    'వెర్షన్ {version} సిద్ధంగా ఉంది. అప్‌డేట్ చేయడానికి యాప్ రీస్టార్ట్ చేయండి (దాదాపు ఒక నిమిషం). ఇంకా అప్‌లోడ్ కాని బిల్లులు ఈ కంప్యూటర్‌లో భద్రంగా ఉంటాయి.',
  'desktop.updateBlocks':
    'ఈ వెర్షన్ చాలా పాతది: ఇంటర్నెట్ ఉన్నప్పుడు కొత్త బిల్లులకు వెర్షన్ {version} కావాలి. ఇప్పుడే అప్‌డేట్ చేయండి. ఇంటర్నెట్ లేనప్పుడు అమ్మకాలు ఎప్పుడూ ఆగవు.',
  'desktop.updateGraceEnds': 'ఆన్‌లైన్‌లో కొత్త బిల్లులు ఆగకుండా ఉండాలంటే {date} లోపు అప్‌డేట్ చేయండి.',
  'desktop.updateDownload': 'డౌన్‌లోడ్ చేయండి',
  'desktop.updateLater': 'తర్వాత',
  'desktop.updateRestart': 'అప్‌డేట్ కోసం రీస్టార్ట్ చేయండి',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'కొత్త విశేషాలు',
  'desktop.whatsNewTitle': '{version}లో కొత్త విశేషాలు',
  'desktop.noNotes': 'ఈ వెర్షన్‌కు వివరాలు లేవు.',
  'desktop.learnMore': 'మరింత తెలుసుకోండి',
  'desktop.close': 'మూసివేయండి',
  'desktop.syncProblems': 'సింక్ సమస్యలు',
  'desktop.checkForUpdates': 'అప్‌డేట్ ఉందేమో చూడండి',
  'desktop.checking': 'తనిఖీ చేస్తోంది…',
  'desktop.upToDate': 'మీ దగ్గర తాజా వెర్షన్ ఉంది.',
  'desktop.checkFailed': 'అప్‌డేట్ ఉందేమో ఇప్పుడు చూడలేకపోయాం. అమ్మకాలపై ప్రభావం లేదు.',
  'desktop.checkOffline': 'ఇంటర్నెట్ కావాలి. ఇంటర్నెట్‌కు కనెక్ట్ అయి మళ్లీ ప్రయత్నించండి.',
  'desktop.aboutTitle': 'Zelmar POS గురించి',
  'desktop.aboutVersion': 'వెర్షన్ {version}',
  'desktop.aboutProfile': 'ప్రొఫైల్: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'ఈ కంప్యూటర్ రసీదు ప్రింటర్',
  'desktop.printerCardHelp': 'రసీదులు అడగకుండానే ఈ ప్రింటర్‌లో ప్రింట్ అవుతాయి. ఈ సెట్టింగ్ ఈ కంప్యూటర్‌లో మాత్రమే సేవ్ అవుతుంది.',
  'desktop.printerChoose': 'రసీదు ప్రింటర్',
  'desktop.printerLoading': 'ప్రింటర్లు లోడ్ అవుతున్నాయి…',
  'desktop.printerNotChosen': 'ఇంకా ఎంచుకోలేదు (ప్రింట్ విండో వస్తుంది)',
  'desktop.printerDialog': 'ప్రతిసారీ ప్రింట్ విండో చూపించండి',
  'desktop.printerWindowsDefault': 'Windows డిఫాల్ట్ ప్రింటర్',
  'desktop.printerNetwork': 'నెట్‌వర్క్ లేదా షేర్ చేసిన ప్రింటర్ (ప్రింటర్ సెట్టింగ్‌ల ఫైల్)',
  'desktop.printerSaved': 'ప్రింటర్ సేవ్ అయింది.',
  'desktop.printerSettingsFile': 'ప్రింటర్ సెట్టింగ్‌ల ఫైల్ తెరవండి',
  'desktop.printerNetworkHelp': 'నెట్‌వర్క్ (LAN) లేదా షేర్ చేసిన ESC/POS ప్రింటర్, నగదు డ్రాయర్: వీటిని ప్రింటర్ సెట్టింగ్‌ల ఫైల్‌లో సెట్ చేయండి.',
  'desktop.testPrint': 'టెస్ట్ ప్రింట్',
  'desktop.openDrawer': 'నగదు డ్రాయర్ తెరవండి',
  'desktop.printShiftReport': 'షిఫ్ట్ రిపోర్ట్ ప్రింట్ చేయండి',
  'desktop.saveLastReceiptPdf': 'చివరి రసీదును PDFగా సేవ్ చేయండి',
  'desktop.printSent': 'ప్రింటర్‌కు పంపాం.',
  'desktop.drawerSent': 'నగదు డ్రాయర్‌కు పంపాం.',
});
