// Tamil, in the words of the counter: "பதிவு" for anything that uploads, so that nobody thinks of the goods on the shelf.

import type { DesktopTexts } from './english.ts';

export const tamil: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} பில்கள் அப்லோட் ஆகக் காத்திருக்கின்றன · தானாகவே அப்லோட் ஆகும்',
  'desktop.waitingToUploadOne': '1 பில் அப்லோட் ஆகக் காத்திருக்கிறது · தானாகவே அப்லோட் ஆகும்',
  'desktop.notUploaded': '{count} பில்கள் 30 நிமிடங்களுக்கு மேலாக அப்லோட் ஆகவில்லை · சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',
  'desktop.notUploadedOne': '1 பில் 30 நிமிடங்களுக்கு மேலாக அப்லோட் ஆகவில்லை · சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',
  'desktop.needsLook':
    '{count} பதிவுகள் அப்லோட் ஆகவில்லை: சிலவற்றைச் சர்வர் ஏற்கவில்லை. எதுவும் தொலையவில்லை · சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',
  'desktop.needsLookOne': '1 பதிவு அப்லோட் ஆகவில்லை: சர்வர் அதை ஏற்கவில்லை. எதுவும் தொலையவில்லை · சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',
  'desktop.notUploadedStrip': '{count} பில்கள் இன்னும் அப்லோட் ஆகவில்லை ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notUploadedStripOne': '1 பில் இன்னும் அப்லோட் ஆகவில்லை ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notUploadedStripRefunds': '{count} ரீஃபண்ட்கள் இன்னும் அப்லோட் ஆகவில்லை ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notUploadedStripRefundsOne': '1 ரீஃபண்ட் இன்னும் அப்லோட் ஆகவில்லை ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notIncluded': '{count} பில்கள் ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notIncludedOne': '1 பில் ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notIncludedRefunds': '{count} ரீஃபண்ட்கள் ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.notIncludedRefundsOne': '1 ரீஃபண்ட் ({amount}) – இதில் சேர்க்கவில்லை',
  'desktop.allUploaded': 'எல்லா பில்களும் அப்லோட் ஆகிவிட்டன',
  'desktop.restartingSync': 'சிங்க் மீண்டும் தொடங்குகிறது… உங்கள் பில்கள் இந்தக் கம்ப்யூட்டரில் பத்திரமாக உள்ளன.',
  'desktop.openSyncProblems': 'சிங்க் பிரச்சினைகளைப் பார்',
  'desktop.serverNotReached': 'இப்போது சர்வருடன் தொடர்பு இல்லை. தொடர்பு கிடைத்ததும் எல்லாம் தானாகவே அப்லோட் ஆகும்.',
  'desktop.savedOnThisComputer': 'இந்தக் கம்ப்யூட்டரில் சேமிக்கப்பட்டுள்ளது',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': '{count} பில்களை அப்லோட் செய்ய மீண்டும் உள்நுழையவும். அவை இந்தக் கம்ப்யூட்டரில் பத்திரமாக உள்ளன.',
  'desktop.signInToUploadOne': '1 பில்லை அப்லோட் செய்ய மீண்டும் உள்நுழையவும். அது இந்தக் கம்ப்யூட்டரில் பத்திரமாக உள்ளது.',
  'desktop.signInAgain': 'மீண்டும் உள்நுழை',
  'desktop.sessionEnded': 'உங்கள் உள்நுழைவு முடிந்துவிட்டது. மீண்டும் உள்நுழையவும்.',
  'desktop.sessionEndedTitle': 'நீங்கள் கணக்கிலிருந்து வெளியேறியுள்ளீர்கள்',
  'desktop.sessionEndedText':
    'உங்கள் உள்நுழைவு முடிந்துவிட்டது (கணக்கு முடக்கப்பட்டது அல்லது மாற்றப்பட்டது, அல்லது வேறு சாதனத்தில் உள்நுழையப்பட்டது). உங்கள் பில்கள் இந்தக் கம்ப்யூட்டரில் பத்திரமாக உள்ளன. அவற்றை அப்லோட் செய்ய மீண்டும் உள்நுழையவும்.',
  'desktop.later': 'பிறகு',
  'desktop.signOutBlockTitle': 'பில்கள் இன்னும் அப்லோட் ஆகவில்லை',
  'desktop.signOutUnsent':
    '{count} பில்கள் இன்னும் அப்லோட் ஆகவில்லை · அப்லோட் செய்ய இணையத்துடன் இணைக்கவும், அல்லது சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',
  'desktop.signOutUnsentOne': '1 பில் இன்னும் அப்லோட் ஆகவில்லை · அப்லோட் செய்ய இணையத்துடன் இணைக்கவும், அல்லது சிங்க் பிரச்சினைகள் பக்கத்தைப் பார்க்கவும்',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'அப்லோட் நிலுவையில்',
  'desktop.chipNotUploaded': 'அப்லோட் ஆகவில்லை',
  'desktop.shiftFiguresMissing': 'இந்த ஷிப்டில் மற்றொரு சாதனத்தில் நடந்த விற்பனை இங்கே இன்னும் தெரியவில்லை. அப்லோட் முடிந்ததும் அது காட்டப்படும்.',
  'desktop.chipNotUploadedYet': 'இன்னும் அப்லோட் ஆகவில்லை',
  'desktop.chipRejected': 'சர்வர் ஏற்கவில்லை',

  // Answers of the data worker
  'desktop.needsInternet': 'இதற்கு இணையம் தேவை. நீங்கள் தொடர்ந்து விற்கலாம்; பில்கள் இந்தக் கம்ப்யூட்டரில் சேமிக்கப்படும்.',
  'desktop.needsInternetWrite': 'பொருட்களையும் அமைப்புகளையும் மாற்ற இணையம் தேவை. நீங்கள் தொடர்ந்து விற்கலாம்.',
  'desktop.needsInternetSignIn': 'இணையம் இல்லை. உள்நுழைய இணையம் தேவை; இணையத்துடன் இணைத்து மீண்டும் முயலவும்.',
  'desktop.needsInternetSwitch': 'வேறு பிசினஸுக்கு மாற இணையம் தேவை. இணையத்துடன் இணைத்து மீண்டும் முயலவும்.',
  'desktop.needsInternetAddBusiness': 'இணையம் இல்லை. புதிய பிசினஸைச் சேர்க்க இணையம் தேவை; இணையத்துடன் இணைத்து மீண்டும் முயலவும்.',
  'desktop.needsInternetReports': 'அறிக்கைகள் சர்வரிலிருந்து வருகின்றன. இணையத்துடன் இணைத்து மீண்டும் முயலவும். இணையம் இல்லாமலும் விற்கலாம்.',
  'desktop.needsInternetLoyalty':
    'லாயல்டி புள்ளிகளைப் பயன்படுத்த இணையம் தேவை. வேறு முறையில் பணம் பெறவும், அல்லது இணையத்துடன் இணைத்து மீண்டும் முயலவும்.',
  'desktop.checkClock': 'சர்வருடன் பாதுகாப்பான இணைப்பு இல்லை. இந்தக் கம்ப்யூட்டரின் தேதி, நேரத்தைச் சரிபார்த்து மீண்டும் முயலவும்.',
  'desktop.notTrusted':
    'சர்வருடன் பாதுகாப்பான இணைப்பு இல்லை: ஆன்டிவைரஸ் புரோகிராம் அல்லது இந்த நெட்வொர்க் இடையில் படிக்கிறது. இந்தக் கம்ப்யூட்டரைப் பராமரிப்பவரிடம் கேட்கவும்.',
  'desktop.reauth': 'தொடர மீண்டும் உள்நுழையவும். உங்கள் பில்கள் இந்தக் கம்ப்யூட்டரில் பத்திரமாக உள்ளன.',
  'desktop.noSession': 'தயவுசெய்து உள்நுழையவும்.',
  'desktop.forbidden': 'இதைச் செய்ய உங்களுக்கு அனுமதி இல்லை. தயவுசெய்து பிசினஸ் உரிமையாளரிடம் கேட்கவும்.',
  'desktop.badRequest': 'இந்தக் கம்ப்யூட்டரில் இதைச் செய்ய அனுமதி இல்லை.',
  'desktop.localFailed': 'இந்தக் கம்ப்யூட்டரில் சேமிக்க முடியவில்லை. எதுவும் சேமிக்கப்படவில்லை; மீண்டும் முயலவும்.',
  'desktop.serverBusy': 'சர்வர் பிஸியாக உள்ளது. எதுவும் சேமிக்கப்படவில்லை; சிறிது நேரம் கழித்து மீண்டும் முயலவும்.',
  'desktop.registerRefused': 'சர்வர் முந்தைய பதிவேட்டை ஏற்கவில்லை. சிங்க் பிரச்சினைகளைப் பார்க்கவும்.',
  'desktop.rateLimited': 'பல முறை முயன்றுவிட்டீர்கள். சில நிமிடங்கள் கழித்து மீண்டும் முயலவும்.',
  'desktop.notOnDesktop': 'இது டெஸ்க்டாப் ஆப்பில் இல்லை.',
  'desktop.maybeSaved':
    'சர்வர் பதில் தர அதிக நேரம் எடுத்தது. இது சேமிக்கப்பட்டிருக்கலாம் - சரிபார்க்கிறோம். மீண்டும் சேமிக்கும் முன் பட்டியலைப் பார்க்கவும்.',
  'desktop.stillChecking':
    'நீங்கள் கடைசியாகச் சேமித்தது சர்வருக்குச் சென்றதா என்று இன்னும் சரிபார்க்கிறோம். ஒரு நிமிடம் காத்திருந்து, மீண்டும் சேமிக்கும் முன் பட்டியலைப் பார்க்கவும்.',
  'desktop.alreadySaved': 'இது ஏற்கனவே சர்வரில் சேமிக்கப்பட்டுவிட்டது. எதுவும் இரண்டு முறை சேரவில்லை.',
  'desktop.stockCheck':
    'கடைசி ஸ்டாக் மாற்றம் ஏற்கனவே சேமிக்கப்பட்டிருக்கலாம். முதலில் இந்தப் பொருளின் ஸ்டாக்கைப் பார்க்கவும்; மாற்றம் இல்லை என்றால் மட்டும் மீண்டும் சேமிக்கவும்.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'இணையம் தேவை',
  'desktop.needsInternetOpensOnline': 'இணையம் வந்ததும் இது திறக்கும். நீங்கள் தொடர்ந்து விற்கலாம்.',
  'desktop.backToSales': 'விற்பனைக்குத் திரும்பு',

  // Updates
  'desktop.updateAvailable': 'புதிய பதிப்பு {version} வந்துள்ளது',
  'desktop.updateMust':
    'புதிய பதிப்பு {version}: விரைவில் அப்டேட் செய்யவும். நீங்கள் தொடர்ந்து விற்கலாம்; இந்தக் கம்ப்யூட்டரிலிருந்து எதுவும் நீக்கப்படாது.',
  'desktop.updateDownloading': 'பதிப்பு {version} பதிவிறக்கம் ஆகிறது… {percent}%. நீங்கள் தொடர்ந்து விற்கலாம்.',
  'desktop.updateReady':
    'பதிப்பு {version} தயார். அப்டேட் செய்ய ஆப்பை மீண்டும் தொடங்கவும் (சுமார் ஒரு நிமிடம்). இன்னும் அப்லோட் ஆகாத பில்கள் இந்தக் கம்ப்யூட்டரில் பத்திரமாக இருக்கும்.',
  'desktop.updateBlocks':
    'இந்தப் பதிப்பு மிகவும் பழையது: இணையம் இருக்கும்போது புதிய பில்கள் போட பதிப்பு {version} தேவை. இப்போதே அப்டேட் செய்யவும். இணையம் இல்லாதபோது விற்பனை ஒருபோதும் நிற்காது.',
  'desktop.updateGraceEnds': 'இணையத்தில் புதிய பில்கள் நிற்காமல் இருக்க {date}-க்கு முன் அப்டேட் செய்யவும்.',
  'desktop.updateDownload': 'பதிவிறக்கு',
  'desktop.updateLater': 'பிறகு',
  'desktop.updateRestart': 'அப்டேட் செய்ய மீண்டும் தொடங்கு',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'புதியவை',
  'desktop.whatsNewTitle': '{version}-இல் புதியவை',
  'desktop.noNotes': 'இந்தப் பதிப்புக்குக் குறிப்புகள் இல்லை.',
  'desktop.learnMore': 'மேலும் அறிய',
  'desktop.close': 'மூடு',
  'desktop.syncProblems': 'சிங்க் பிரச்சினைகள்',
  'desktop.checkForUpdates': 'அப்டேட் உள்ளதா எனப் பார்',
  'desktop.checking': 'சரிபார்க்கிறது…',
  'desktop.upToDate': 'உங்களிடம் புதிய பதிப்புதான் உள்ளது.',
  'desktop.checkFailed': 'இப்போது அப்டேட் உள்ளதா எனப் பார்க்க முடியவில்லை. விற்பனைக்குப் பாதிப்பு இல்லை.',
  'desktop.checkOffline': 'இணையம் தேவை. இணையத்துடன் இணைத்து மீண்டும் முயலவும்.',
  'desktop.aboutTitle': 'Zelmar POS பற்றி',
  'desktop.aboutVersion': 'பதிப்பு {version}',
  'desktop.aboutProfile': 'ப்ரொஃபைல்: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'இந்தக் கம்ப்யூட்டரின் ரசீது பிரிண்டர்',
  'desktop.printerCardHelp': 'ரசீதுகள் கேட்காமலேயே இந்தப் பிரிண்டரில் அச்சிடப்படும். இந்த அமைப்பு இந்தக் கம்ப்யூட்டரில் மட்டும் சேமிக்கப்படும்.',
  'desktop.printerChoose': 'ரசீது பிரிண்டர்',
  'desktop.printerLoading': 'பிரிண்டர்களைத் தேடுகிறது…',
  'desktop.printerNotChosen': 'இன்னும் தேர்ந்தெடுக்கவில்லை (அச்சிடும் விண்டோ திறக்கும்)',
  'desktop.printerDialog': 'ஒவ்வொரு முறையும் அச்சிடும் விண்டோவைக் காட்டு',
  'desktop.printerWindowsDefault': 'Windows டீஃபால்ட் பிரிண்டர்',
  'desktop.printerNetwork': 'நெட்வொர்க் அல்லது பகிர்ந்த பிரிண்டர் (பிரிண்டர் அமைப்புகள் ஃபைல்)',
  'desktop.printerSaved': 'பிரிண்டர் சேமிக்கப்பட்டது.',
  'desktop.printerSettingsFile': 'பிரிண்டர் அமைப்புகள் ஃபைலைத் திற',
  'desktop.printerNetworkHelp': 'நெட்வொர்க் (LAN) அல்லது பகிர்ந்த ESC/POS பிரிண்டர், பணப்பெட்டி: இவற்றைப் பிரிண்டர் அமைப்புகள் ஃபைலில் அமைக்கவும்.',
  'desktop.testPrint': 'சோதனை அச்சிடல்',
  'desktop.openDrawer': 'பணப்பெட்டியைத் திற',
  'desktop.printShiftReport': 'ஷிப்ட் அறிக்கையை அச்சிடு',
  'desktop.saveLastReceiptPdf': 'கடைசி ரசீதை PDF-ஆகச் சேமி',
  'desktop.printSent': 'பிரிண்டருக்கு அனுப்பப்பட்டது.',
  'desktop.drawerSent': 'பணப்பெட்டிக்கு அனுப்பப்பட்டது.',
});
