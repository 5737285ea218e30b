// Kannada, in the words of the counter: "ಎಂಟ್ರಿ" for anything that uploads, so that nobody thinks of the goods on the shelf.

import type { DesktopTexts } from './english.ts';

export const kannada: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} ಬಿಲ್‌ಗಳು ಅಪ್‌ಲೋಡ್ ಆಗಬೇಕಿದೆ · ತಾವಾಗಿಯೇ ಅಪ್‌ಲೋಡ್ ಆಗುತ್ತವೆ',
  'desktop.waitingToUploadOne': '1 ಬಿಲ್ ಅಪ್‌ಲೋಡ್ ಆಗಬೇಕಿದೆ · ತಾನಾಗಿಯೇ ಅಪ್‌ಲೋಡ್ ಆಗುತ್ತದೆ',
  'desktop.notUploaded': '{count} ಬಿಲ್‌ಗಳು 30 ನಿಮಿಷಕ್ಕಿಂತ ಹೆಚ್ಚು ಸಮಯದಿಂದ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ · "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',
  'desktop.notUploadedOne': '1 ಬಿಲ್ 30 ನಿಮಿಷಕ್ಕಿಂತ ಹೆಚ್ಚು ಸಮಯದಿಂದ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ · "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',
  'desktop.needsLook': '{count} ಎಂಟ್ರಿಗಳು ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ: ಕೆಲವನ್ನು ಸರ್ವರ್ ಒಪ್ಪಲಿಲ್ಲ. ಏನೂ ಕಳೆದುಹೋಗಿಲ್ಲ · "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',
  'desktop.needsLookOne': '1 ಎಂಟ್ರಿ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ: ಸರ್ವರ್ ಅದನ್ನು ಒಪ್ಪಲಿಲ್ಲ. ಏನೂ ಕಳೆದುಹೋಗಿಲ್ಲ · "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',
  'desktop.notUploadedStrip': '{count} ಬಿಲ್‌ಗಳು ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notUploadedStripOne': '1 ಬಿಲ್ ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notUploadedStripRefunds': '{count} ರೀಫಂಡ್‌ಗಳು ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notUploadedStripRefundsOne': '1 ರೀಫಂಡ್ ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notIncluded': '{count} ಬಿಲ್‌ಗಳು ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notIncludedOne': '1 ಬಿಲ್ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notIncludedRefunds': '{count} ರೀಫಂಡ್‌ಗಳು ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.notIncludedRefundsOne': '1 ರೀಫಂಡ್ ({amount}) – ಇದರಲ್ಲಿ ಸೇರಿಲ್ಲ',
  'desktop.allUploaded': 'ಎಲ್ಲಾ ಬಿಲ್‌ಗಳು ಅಪ್‌ಲೋಡ್ ಆಗಿವೆ',
  'desktop.restartingSync': 'ಸಿಂಕ್ ಮತ್ತೆ ಶುರುವಾಗುತ್ತಿದೆ… ನಿಮ್ಮ ಬಿಲ್‌ಗಳು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿವೆ.',
  'desktop.openSyncProblems': 'ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳನ್ನು ನೋಡಿ',
  'desktop.serverNotReached': 'ಈಗ ಸರ್ವರ್ ಸಂಪರ್ಕ ಸಿಗುತ್ತಿಲ್ಲ. ಸಂಪರ್ಕ ಸಿಕ್ಕ ಕೂಡಲೇ ಎಲ್ಲವೂ ತಾನಾಗಿಯೇ ಅಪ್‌ಲೋಡ್ ಆಗುತ್ತದೆ.',
  'desktop.savedOnThisComputer': 'ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸೇವ್ ಆಗಿದೆ',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': '{count} ಬಿಲ್‌ಗಳನ್ನು ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ. ಅವು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿವೆ.',
  'desktop.signInToUploadOne': '1 ಬಿಲ್ ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ. ಅದು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿದೆ.',
  'desktop.signInAgain': 'ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ',
  'desktop.sessionEnded': 'ನಿಮ್ಮ ಸೈನ್ ಇನ್ ಮುಗಿದಿದೆ. ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ.',
  'desktop.sessionEndedTitle': 'ನೀವು ಸೈನ್ ಔಟ್ ಆಗಿದ್ದೀರಿ',
  'desktop.sessionEndedText':
    'ನಿಮ್ಮ ಸೈನ್ ಇನ್ ಮುಗಿದಿದೆ (ಖಾತೆ ಬ್ಲಾಕ್ ಆಗಿದೆ ಅಥವಾ ಬದಲಾಗಿದೆ, ಅಥವಾ ಬೇರೆ ಸಾಧನದಲ್ಲಿ ಸೈನ್ ಇನ್ ಆಗಿದೆ). ನಿಮ್ಮ ಬಿಲ್‌ಗಳು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿರುತ್ತವೆ. ಅವುಗಳನ್ನು ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ.',
  'desktop.later': 'ನಂತರ',
  'desktop.signOutBlockTitle': 'ಬಿಲ್‌ಗಳು ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ',
  'desktop.signOutUnsent': '{count} ಬಿಲ್‌ಗಳು ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ · ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಇಂಟರ್ನೆಟ್ ಕನೆಕ್ಟ್ ಮಾಡಿ, ಅಥವಾ "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',
  'desktop.signOutUnsentOne': '1 ಬಿಲ್ ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ · ಅಪ್‌ಲೋಡ್ ಮಾಡಲು ಇಂಟರ್ನೆಟ್ ಕನೆಕ್ಟ್ ಮಾಡಿ, ಅಥವಾ "ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು" ಪುಟ ನೋಡಿ',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'ಅಪ್‌ಲೋಡ್ ಬಾಕಿ',
  'desktop.chipNotUploaded': 'ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ',
  'desktop.shiftFiguresMissing': 'ಈ ಶಿಫ್ಟ್‌ನಲ್ಲಿ ಇನ್ನೊಂದು ಸಾಧನದಲ್ಲಿ ಆದ ಮಾರಾಟ ಇಲ್ಲಿ ಇನ್ನೂ ಗೊತ್ತಿಲ್ಲ. ಅಪ್‌ಲೋಡ್‌ಗಳು ಮುಗಿದ ಮೇಲೆ ಅದು ಕಾಣಿಸುತ್ತದೆ.',
  'desktop.chipNotUploadedYet': 'ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗಿಲ್ಲ',
  'desktop.chipRejected': 'ಸರ್ವರ್ ಒಪ್ಪಲಿಲ್ಲ',

  // Answers of the data worker
  'desktop.needsInternet': 'ಇದಕ್ಕೆ ಇಂಟರ್ನೆಟ್ ಬೇಕು. ನೀವು ಮಾರಾಟ ಮುಂದುವರಿಸಬಹುದು; ಬಿಲ್‌ಗಳು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸೇವ್ ಆಗುತ್ತವೆ.',
  'desktop.needsInternetWrite': 'ಐಟಂಗಳು ಮತ್ತು ಸೆಟ್ಟಿಂಗ್‌ಗಳನ್ನು ಬದಲಿಸಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು. ನೀವು ಮಾರಾಟ ಮುಂದುವರಿಸಬಹುದು.',
  'desktop.needsInternetSignIn': 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ಸೈನ್ ಇನ್ ಮಾಡಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು; ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.needsInternetSwitch': 'ಬೇರೆ ಬಿಸಿನೆಸ್‌ಗೆ ಹೋಗಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು. ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.needsInternetAddBusiness': 'ಇಂಟರ್ನೆಟ್ ಇಲ್ಲ. ಬಿಸಿನೆಸ್ ಸೇರಿಸಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು; ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.needsInternetReports': 'ರಿಪೋರ್ಟ್‌ಗಳು ಸರ್ವರ್‌ನಿಂದ ಬರುತ್ತವೆ. ಇಂಟರ್ನೆಟ್ ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ. ಇಂಟರ್ನೆಟ್ ಇಲ್ಲದೆಯೂ ಮಾರಾಟ ಮಾಡಬಹುದು.',
  'desktop.needsInternetLoyalty': 'ಲಾಯಲ್ಟಿ ಪಾಯಿಂಟ್‌ಗಳನ್ನು ಬಳಸಲು ಇಂಟರ್ನೆಟ್ ಬೇಕು. ಬೇರೆ ರೀತಿಯಲ್ಲಿ ಹಣ ಪಡೆಯಿರಿ, ಅಥವಾ ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.checkClock': 'ಸರ್ವರ್ ಜೊತೆ ಸುರಕ್ಷಿತ ಸಂಪರ್ಕ ಇಲ್ಲ. ಈ ಕಂಪ್ಯೂಟರ್‌ನ ದಿನಾಂಕ ಮತ್ತು ಸಮಯ ಸರಿಯಿದೆಯೇ ಎಂದು ನೋಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.notTrusted':
    'ಸರ್ವರ್ ಜೊತೆ ಸುರಕ್ಷಿತ ಸಂಪರ್ಕ ಇಲ್ಲ: ಆಂಟಿವೈರಸ್ ಪ್ರೋಗ್ರಾಂ ಅಥವಾ ಈ ನೆಟ್‌ವರ್ಕ್ ಮಧ್ಯದಲ್ಲಿ ಡೇಟಾ ಓದುತ್ತಿದೆ. ದಯವಿಟ್ಟು ಈ ಕಂಪ್ಯೂಟರ್ ನೋಡಿಕೊಳ್ಳುವವರನ್ನು ಕೇಳಿ.',
  'desktop.reauth': 'ಮುಂದುವರಿಯಲು ಮತ್ತೆ ಸೈನ್ ಇನ್ ಮಾಡಿ. ನಿಮ್ಮ ಬಿಲ್‌ಗಳು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿವೆ.',
  'desktop.noSession': 'ದಯವಿಟ್ಟು ಸೈನ್ ಇನ್ ಮಾಡಿ.',
  'desktop.forbidden': 'ಇದನ್ನು ಮಾಡಲು ನಿಮಗೆ ಅನುಮತಿ ಇಲ್ಲ. ದಯವಿಟ್ಟು ಬಿಸಿನೆಸ್ ಮಾಲೀಕರನ್ನು ಕೇಳಿ.',
  'desktop.badRequest': 'ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಇದನ್ನು ಮಾಡಲು ಅನುಮತಿ ಇಲ್ಲ.',
  'desktop.localFailed': 'ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸೇವ್ ಮಾಡಲು ಆಗಲಿಲ್ಲ. ಏನೂ ಸೇವ್ ಆಗಿಲ್ಲ; ದಯವಿಟ್ಟು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.serverBusy': 'ಸರ್ವರ್ ಬ್ಯುಸಿಯಾಗಿದೆ. ಏನೂ ಸೇವ್ ಆಗಿಲ್ಲ; ದಯವಿಟ್ಟು ಸ್ವಲ್ಪ ಹೊತ್ತಿನ ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.registerRefused': 'ಸರ್ವರ್ ಹಿಂದಿನ ರಿಜಿಸ್ಟರ್ ಅನ್ನು ಒಪ್ಪಲಿಲ್ಲ. ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳನ್ನು ನೋಡಿ.',
  'desktop.rateLimited': 'ತುಂಬಾ ಸಲ ಪ್ರಯತ್ನಿಸಿದ್ದೀರಿ. ದಯವಿಟ್ಟು ಕೆಲವು ನಿಮಿಷ ಕಾದು ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.notOnDesktop': 'ಇದು ಡೆಸ್ಕ್‌ಟಾಪ್ ಆ್ಯಪ್‌ನಲ್ಲಿ ಲಭ್ಯವಿಲ್ಲ.',
  'desktop.maybeSaved': 'ಸರ್ವರ್ ಉತ್ತರಿಸಲು ತುಂಬಾ ಸಮಯ ತೆಗೆದುಕೊಂಡಿತು. ಇದು ಸೇವ್ ಆಗಿರಬಹುದು - ಪರಿಶೀಲಿಸುತ್ತಿದ್ದೇವೆ. ಮತ್ತೆ ಸೇವ್ ಮಾಡುವ ಮೊದಲು ದಯವಿಟ್ಟು ಪಟ್ಟಿಯನ್ನು ನೋಡಿ.',
  'desktop.stillChecking':
    'ನೀವು ಕೊನೆಯದಾಗಿ ಸೇವ್ ಮಾಡಿದ್ದು ಸರ್ವರ್ ತಲುಪಿದೆಯೇ ಎಂದು ಇನ್ನೂ ಪರಿಶೀಲಿಸುತ್ತಿದ್ದೇವೆ. ದಯವಿಟ್ಟು ಒಂದು ನಿಮಿಷ ಕಾದು, ಮತ್ತೆ ಸೇವ್ ಮಾಡುವ ಮೊದಲು ಪಟ್ಟಿಯನ್ನು ನೋಡಿ.',
  'desktop.alreadySaved': 'ಇದು ಮೊದಲೇ ಸರ್ವರ್‌ನಲ್ಲಿ ಸೇವ್ ಆಗಿತ್ತು. ಏನೂ ಎರಡು ಸಲ ಸೇರಿಲ್ಲ.',
  'desktop.stockCheck': 'ಕೊನೆಯ ಸ್ಟಾಕ್ ಬದಲಾವಣೆ ಈಗಾಗಲೇ ಸೇವ್ ಆಗಿರಬಹುದು. ಮೊದಲು ಈ ಐಟಂನ ಸ್ಟಾಕ್ ನೋಡಿ; ಬದಲಾವಣೆ ಕಾಣದಿದ್ದರೆ ಮಾತ್ರ ಮತ್ತೆ ಸೇವ್ ಮಾಡಿ.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'ಇಂಟರ್ನೆಟ್ ಬೇಕು',
  'desktop.needsInternetOpensOnline': 'ಇಂಟರ್ನೆಟ್ ಬಂದ ಕೂಡಲೇ ಇದು ತೆರೆಯುತ್ತದೆ. ನೀವು ಮಾರಾಟ ಮುಂದುವರಿಸಬಹುದು.',
  'desktop.backToSales': 'ಮಾರಾಟಕ್ಕೆ ಹಿಂತಿರುಗಿ',

  // Updates
  'desktop.updateAvailable': 'ಹೊಸ ಆವೃತ್ತಿ {version} ಬಂದಿದೆ',
  'desktop.updateMust': 'ಹೊಸ ಆವೃತ್ತಿ {version}: ದಯವಿಟ್ಟು ಬೇಗ ಅಪ್‌ಡೇಟ್ ಮಾಡಿ. ನೀವು ಮಾರಾಟ ಮುಂದುವರಿಸಬಹುದು; ಈ ಕಂಪ್ಯೂಟರ್‌ನಿಂದ ಏನೂ ಅಳಿಸಿಹೋಗುವುದಿಲ್ಲ.',
  'desktop.updateDownloading': 'ಆವೃತ್ತಿ {version} ಡೌನ್‌ಲೋಡ್ ಆಗುತ್ತಿದೆ… {percent}%. ನೀವು ಮಾರಾಟ ಮುಂದುವರಿಸಬಹುದು.',
  'desktop.updateReady':
    'ಆವೃತ್ತಿ {version} ಸಿದ್ಧವಾಗಿದೆ. ಅಪ್‌ಡೇಟ್ ಮಾಡಲು ಆ್ಯಪ್ ರೀಸ್ಟಾರ್ಟ್ ಮಾಡಿ (ಸುಮಾರು ಒಂದು ನಿಮಿಷ). ಇನ್ನೂ ಅಪ್‌ಲೋಡ್ ಆಗದ ಬಿಲ್‌ಗಳು ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಸುರಕ್ಷಿತವಾಗಿರುತ್ತವೆ.',
  'desktop.updateBlocks':
    'ಈ ಆವೃತ್ತಿ ತುಂಬಾ ಹಳೆಯದು: ಇಂಟರ್ನೆಟ್ ಇರುವಾಗ ಹೊಸ ಬಿಲ್‌ಗಳಿಗೆ ಆವೃತ್ತಿ {version} ಬೇಕು. ಈಗಲೇ ಅಪ್‌ಡೇಟ್ ಮಾಡಿ. ಇಂಟರ್ನೆಟ್ ಇಲ್ಲದಾಗ ಮಾರಾಟ ಎಂದಿಗೂ ನಿಲ್ಲುವುದಿಲ್ಲ.',
  'desktop.updateGraceEnds': 'ಆನ್‌ಲೈನ್‌ನಲ್ಲಿ ಹೊಸ ಬಿಲ್‌ಗಳು ನಿಲ್ಲದಿರಲು {date} ಕ್ಕಿಂತ ಮೊದಲು ಅಪ್‌ಡೇಟ್ ಮಾಡಿ.',
  'desktop.updateDownload': 'ಡೌನ್‌ಲೋಡ್ ಮಾಡಿ',
  'desktop.updateLater': 'ನಂತರ',
  'desktop.updateRestart': 'ಅಪ್‌ಡೇಟ್‌ಗಾಗಿ ರೀಸ್ಟಾರ್ಟ್ ಮಾಡಿ',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'ಹೊಸತೇನು',
  'desktop.whatsNewTitle': '{version} ರಲ್ಲಿ ಹೊಸತೇನು',
  'desktop.noNotes': 'ಈ ಆವೃತ್ತಿಗೆ ವಿವರಗಳಿಲ್ಲ.',
  'desktop.learnMore': 'ಇನ್ನಷ್ಟು ತಿಳಿಯಿರಿ',
  'desktop.close': 'ಮುಚ್ಚಿ',
  'desktop.syncProblems': 'ಸಿಂಕ್ ಸಮಸ್ಯೆಗಳು',
  'desktop.checkForUpdates': 'ಅಪ್‌ಡೇಟ್ ಇದೆಯೇ ನೋಡಿ',
  'desktop.checking': 'ಪರಿಶೀಲಿಸುತ್ತಿದೆ…',
  'desktop.upToDate': 'ನಿಮ್ಮಲ್ಲಿ ಇತ್ತೀಚಿನ ಆವೃತ್ತಿ ಇದೆ.',
  'desktop.checkFailed': 'ಅಪ್‌ಡೇಟ್ ಇದೆಯೇ ಎಂದು ಈಗ ನೋಡಲು ಆಗಲಿಲ್ಲ. ಮಾರಾಟಕ್ಕೆ ತೊಂದರೆ ಇಲ್ಲ.',
  'desktop.checkOffline': 'ಇಂಟರ್ನೆಟ್ ಬೇಕು. ಇಂಟರ್ನೆಟ್ ಕನೆಕ್ಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  'desktop.aboutTitle': 'Zelmar POS ಬಗ್ಗೆ',
  'desktop.aboutVersion': 'ಆವೃತ್ತಿ {version}',
  'desktop.aboutProfile': 'ಪ್ರೊಫೈಲ್: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'ಈ ಕಂಪ್ಯೂಟರ್‌ನ ರಸೀದಿ ಪ್ರಿಂಟರ್',
  'desktop.printerCardHelp': 'ರಸೀದಿಗಳು ಕೇಳದೆಯೇ ಈ ಪ್ರಿಂಟರ್‌ನಲ್ಲಿ ಪ್ರಿಂಟ್ ಆಗುತ್ತವೆ. ಈ ಸೆಟ್ಟಿಂಗ್ ಈ ಕಂಪ್ಯೂಟರ್‌ನಲ್ಲಿ ಮಾತ್ರ ಸೇವ್ ಆಗುತ್ತದೆ.',
  'desktop.printerChoose': 'ರಸೀದಿ ಪ್ರಿಂಟರ್',
  'desktop.printerLoading': 'ಪ್ರಿಂಟರ್‌ಗಳು ಲೋಡ್ ಆಗುತ್ತಿವೆ…',
  'desktop.printerNotChosen': 'ಇನ್ನೂ ಆಯ್ಕೆ ಮಾಡಿಲ್ಲ (ಪ್ರಿಂಟ್ ವಿಂಡೋ ಬರುತ್ತದೆ)',
  'desktop.printerDialog': 'ಪ್ರತಿ ಸಲ ಪ್ರಿಂಟ್ ವಿಂಡೋ ತೋರಿಸಿ',
  'desktop.printerWindowsDefault': 'Windows ಡೀಫಾಲ್ಟ್ ಪ್ರಿಂಟರ್',
  'desktop.printerNetwork': 'ನೆಟ್‌ವರ್ಕ್ ಅಥವಾ ಶೇರ್ ಮಾಡಿದ ಪ್ರಿಂಟರ್ (ಪ್ರಿಂಟರ್ ಸೆಟ್ಟಿಂಗ್ ಫೈಲ್)',
  'desktop.printerSaved': 'ಪ್ರಿಂಟರ್ ಸೇವ್ ಆಗಿದೆ.',
  'desktop.printerSettingsFile': 'ಪ್ರಿಂಟರ್ ಸೆಟ್ಟಿಂಗ್ ಫೈಲ್ ತೆರೆಯಿರಿ',
  'desktop.printerNetworkHelp': 'ನೆಟ್‌ವರ್ಕ್ (LAN) ಅಥವಾ ಶೇರ್ ಮಾಡಿದ ESC/POS ಪ್ರಿಂಟರ್ ಮತ್ತು ಕ್ಯಾಶ್ ಡ್ರಾಯರ್: ಇವನ್ನು ಪ್ರಿಂಟರ್ ಸೆಟ್ಟಿಂಗ್ ಫೈಲ್‌ನಲ್ಲಿ ಸೆಟ್ ಮಾಡಿ.',
  'desktop.testPrint': 'ಟೆಸ್ಟ್ ಪ್ರಿಂಟ್',
  'desktop.openDrawer': 'ಕ್ಯಾಶ್ ಡ್ರಾಯರ್ ತೆರೆಯಿರಿ',
  'desktop.printShiftReport': 'ಶಿಫ್ಟ್ ರಿಪೋರ್ಟ್ ಪ್ರಿಂಟ್ ಮಾಡಿ',
  'desktop.saveLastReceiptPdf': 'ಕೊನೆಯ ರಸೀದಿಯನ್ನು PDF ಆಗಿ ಸೇವ್ ಮಾಡಿ',
  'desktop.printSent': 'ಪ್ರಿಂಟರ್‌ಗೆ ಕಳುಹಿಸಲಾಗಿದೆ.',
  'desktop.drawerSent': 'ಕ್ಯಾಶ್ ಡ್ರಾಯರ್‌ಗೆ ಕಳುಹಿಸಲಾಗಿದೆ.',
});
