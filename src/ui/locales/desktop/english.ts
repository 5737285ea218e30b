// What only the desktop edition says: uploads, the sign-in that ended, updates, the printer of this computer.
// The data worker answers in these English words too, and a page finds its own language's text by them:
// a text of that group is changed here and in the worker's table together.

export const english = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': '{count} bills waiting to upload · uploads by itself',
  'desktop.waitingToUploadOne': '1 bill waiting to upload · uploads by itself',
  'desktop.notUploaded': '{count} bills not uploaded for over 30 minutes · open Sync problems',
  'desktop.notUploadedOne': '1 bill not uploaded for over 30 minutes · open Sync problems',
  'desktop.needsLook': '{count} items not uploaded: the server refused some. Nothing is lost · open Sync problems',
  'desktop.needsLookOne': '1 item not uploaded: the server refused it. Nothing is lost · open Sync problems',
  'desktop.notUploadedStrip': '{count} bills not uploaded yet ({amount}) – not included',
  'desktop.notUploadedStripOne': '1 bill not uploaded yet ({amount}) – not included',
  'desktop.notUploadedStripRefunds': '{count} refunds not uploaded yet ({amount}) – not included',
  'desktop.notUploadedStripRefundsOne': '1 refund not uploaded yet ({amount}) – not included',
  'desktop.notIncluded': '{count} bills ({amount}) – not counted here',
  'desktop.notIncludedOne': '1 bill ({amount}) – not counted here',
  'desktop.notIncludedRefunds': '{count} refunds ({amount}) – not counted here',
  'desktop.notIncludedRefundsOne': '1 refund ({amount}) – not counted here',
  'desktop.allUploaded': 'All bills uploaded',
  'desktop.restartingSync': 'Restarting sync… Your bills are safe on this computer.',
  'desktop.openSyncProblems': 'Open Sync problems',
  'desktop.serverNotReached': "The server can't be reached now. The items upload by themselves when it is back.",
  'desktop.savedOnThisComputer': 'Saved on this computer',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': 'Sign in again to upload {count} bills. They are safe on this computer.',
  'desktop.signInToUploadOne': 'Sign in again to upload 1 bill. It is safe on this computer.',
  'desktop.signInAgain': 'Sign in again',
  'desktop.sessionEnded': 'Your sign-in ended. Sign in again.',
  'desktop.sessionEndedTitle': 'You were signed out',
  'desktop.sessionEndedText':
    'Your sign-in ended (account blocked or changed, or signed in on another device). Your bills stay safe on this computer. Sign in again to upload them.',
  'desktop.later': 'Later',
  'desktop.signOutBlockTitle': 'Bills not uploaded yet',
  'desktop.signOutUnsent': '{count} bills not uploaded yet · connect to the internet to upload, or open Sync problems',
  'desktop.signOutUnsentOne': '1 bill not uploaded yet · connect to the internet to upload, or open Sync problems',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'pending upload',
  'desktop.chipNotUploaded': 'Not uploaded',
  'desktop.shiftFiguresMissing':
    'The sales that this shift made on the other device are not known here yet. They will show once the uploads are through.',
  'desktop.chipNotUploadedYet': 'Not uploaded yet',
  'desktop.chipRejected': 'Rejected by server',

  // Answers of the data worker
  'desktop.needsInternet': 'This needs the internet. You can keep selling; bills are saved on this computer.',
  'desktop.needsInternetWrite': 'Changing items and setup needs the internet. You can keep selling.',
  'desktop.needsInternetSignIn': 'No internet. Signing in needs internet; connect and try again.',
  'desktop.needsInternetSwitch': 'Switching business needs internet. Connect and try again.',
  'desktop.needsInternetAddBusiness': 'No internet. Adding a business needs internet; connect and try again.',
  'desktop.needsInternetReports':
    'Reports come from the server. Connect to the internet and try again. Selling still works offline.',
  'desktop.needsInternetLoyalty': 'Using loyalty points needs the internet. Take another payment, or connect and try again.',
  'desktop.checkClock': 'There is no safe connection to the server. Check the date and time of this computer, then try again.',
  'desktop.notTrusted':
    'There is no safe connection to the server: an antivirus program or this network reads along. Please ask whoever looks after this computer.',
  'desktop.reauth': 'Sign in again to continue. Your bills are safe on this computer.',
  'desktop.noSession': 'Please sign in.',
  'desktop.forbidden': 'You do not have permission for this action. Please ask the business owner.',
  'desktop.badRequest': 'This request is not allowed on this computer.',
  'desktop.localFailed': 'Could not save on this computer. Nothing was saved; please try again.',
  'desktop.serverBusy': 'The server is busy. Nothing was saved; please try again in a moment.',
  'desktop.registerRefused': 'The server refused the last register. Open Sync problems.',
  'desktop.rateLimited': 'Too many attempts. Please wait a few minutes and try again.',
  'desktop.notOnDesktop': 'This is not available in the desktop app.',
  'desktop.maybeSaved':
    'The server took too long to answer. This may have been saved - checking. Please look at the list before you save it again.',
  'desktop.stillChecking':
    'Still checking whether your last save reached the server. Please wait a minute, then look at the list before you save it again.',
  'desktop.alreadySaved': 'It was already saved on the server. Nothing was added twice.',
  'desktop.stockCheck':
    'The last stock change may already have been saved. Check the stock of this item first; press Save again only if it is missing.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'Needs internet',
  'desktop.needsInternetOpensOnline': 'This opens when you are back online. You can keep selling.',
  'desktop.backToSales': 'Back to Sales',

  // Updates
  'desktop.updateAvailable': 'New version {version} available',
  'desktop.updateMust': 'New version {version}: please update soon. You can keep selling; nothing on this computer is deleted.',
  'desktop.updateDownloading': 'Downloading version {version}… {percent}%. You can keep selling.',
  'desktop.updateReady':
    'Version {version} is ready. Restart to update (about a minute). Bills not uploaded yet stay safe on this computer.',
  'desktop.updateBlocks':
    'This version is too old: new bills need version {version} while online. Update now. Selling offline is never blocked.',
  'desktop.updateGraceEnds': 'Update before {date} to keep making new bills online.',
  'desktop.updateDownload': 'Download',
  'desktop.updateLater': 'Later',
  'desktop.updateRestart': 'Restart to update',

  // What's new, About and the Settings card
  'desktop.whatsNew': "What's new",
  'desktop.whatsNewTitle': "What's new in {version}",
  'desktop.noNotes': 'No notes for this version.',
  'desktop.learnMore': 'Learn more',
  'desktop.close': 'Close',
  'desktop.syncProblems': 'Sync problems',
  'desktop.checkForUpdates': 'Check for updates',
  'desktop.checking': 'Checking…',
  'desktop.upToDate': 'You have the latest version.',
  'desktop.checkFailed': 'Could not check for updates now. Selling is not affected.',
  'desktop.checkOffline': 'Needs internet. Connect to the internet and try again.',
  'desktop.aboutTitle': 'About Zelmar POS',
  'desktop.aboutVersion': 'Version {version}',
  'desktop.aboutProfile': 'Profile: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'Receipt printer of this computer',
  'desktop.printerCardHelp': 'Receipts print on this printer without asking. This setting is saved on this computer only.',
  'desktop.printerChoose': 'Receipt printer',
  'desktop.printerLoading': 'Loading printers…',
  'desktop.printerNotChosen': 'Not chosen yet (the print dialog shows)',
  'desktop.printerDialog': 'Show the print dialog every time',
  'desktop.printerWindowsDefault': 'Windows default printer',
  'desktop.printerNetwork': 'Network or shared printer (printer settings file)',
  'desktop.printerSaved': 'Printer saved.',
  'desktop.printerSettingsFile': 'Open printer settings file',
  'desktop.printerNetworkHelp':
    'Network (LAN) or shared ESC/POS printer and the cash drawer: set them in the printer settings file.',
  'desktop.testPrint': 'Test print',
  'desktop.openDrawer': 'Open cash drawer',
  'desktop.printShiftReport': 'Print shift report',
  'desktop.saveLastReceiptPdf': 'Save last receipt as PDF',
  'desktop.printSent': 'Sent to the printer.',
  'desktop.drawerSent': 'Sent to the cash drawer.',
});

export type DesktopKey = keyof typeof english;

/** What every language has to say. */
export type DesktopTexts = Readonly<Record<DesktopKey, string>>;
