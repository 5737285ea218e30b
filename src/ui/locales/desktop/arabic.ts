// Arabic. An amount or a date runs from left to right: the isolates around it (U+2068, U+2069) keep it whole inside
// the sentence. A count stands behind a colon, since the noun would change with the number before it.

import type { DesktopTexts } from './english.ts';

export const arabic: DesktopTexts = Object.freeze({
  // Upload status
  'desktop.waitingToUpload': 'فواتير بانتظار الرفع: {count} · تُرفع تلقائيًا',
  'desktop.waitingToUploadOne': 'فاتورة واحدة بانتظار الرفع · تُرفع تلقائيًا',
  'desktop.notUploaded': 'فواتير لم تُرفع منذ أكثر من 30 دقيقة: {count} · راجع مشاكل المزامنة',
  'desktop.notUploadedOne': 'فاتورة واحدة لم تُرفع منذ أكثر من 30 دقيقة · راجع مشاكل المزامنة',
  'desktop.needsLook': 'عمليات لم تُرفع: {count}، وقد رفض الخادم بعضها. لم يضِع شيء · راجع مشاكل المزامنة',
  'desktop.needsLookOne': 'عملية واحدة لم تُرفع: رفضها الخادم. لم يضِع شيء · راجع مشاكل المزامنة',
  'desktop.notUploadedStrip': 'فواتير لم تُرفع بعد: {count} (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notUploadedStripOne': 'فاتورة واحدة لم تُرفع بعد (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notUploadedStripRefunds': 'مرتجعات لم تُرفع بعد: {count} (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notUploadedStripRefundsOne': 'مرتجع واحد لم يُرفع بعد (\u2068{amount}\u2069) – غير محسوب هنا',
  'desktop.notIncluded': 'فواتير: {count} (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notIncludedOne': 'فاتورة واحدة (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notIncludedRefunds': 'مرتجعات: {count} (\u2068{amount}\u2069) – غير محسوبة هنا',
  'desktop.notIncludedRefundsOne': 'مرتجع واحد (\u2068{amount}\u2069) – غير محسوب هنا',
  'desktop.allUploaded': 'تم رفع كل الفواتير',
  'desktop.restartingSync': 'جارٍ إعادة تشغيل المزامنة… فواتيرك محفوظة على هذا الكمبيوتر.',
  'desktop.openSyncProblems': 'عرض مشاكل المزامنة',
  'desktop.serverNotReached': 'لا يمكن الوصول إلى الخادم الآن. سيُرفع كل شيء تلقائيًا عند عودته.',
  'desktop.savedOnThisComputer': 'محفوظ على هذا الكمبيوتر',

  // Sign-in that ended, and signing out with bills left
  'desktop.signInToUpload': 'سجّل الدخول مرة أخرى لرفع الفواتير، وعددها {count}. كلها محفوظة على هذا الكمبيوتر.',
  'desktop.signInToUploadOne': 'سجّل الدخول مرة أخرى لرفع فاتورة واحدة. إنها محفوظة على هذا الكمبيوتر.',
  'desktop.signInAgain': 'سجّل الدخول مرة أخرى',
  'desktop.sessionEnded': 'انتهى تسجيل دخولك. سجّل الدخول مرة أخرى.',
  'desktop.sessionEndedTitle': 'تم تسجيل خروجك',
  'desktop.sessionEndedText':
    'انتهى تسجيل دخولك (حُظر الحساب أو تغيّر، أو سُجّل الدخول من جهاز آخر). تبقى فواتيرك محفوظة على هذا الكمبيوتر. سجّل الدخول مرة أخرى لرفعها.',
  'desktop.later': 'لاحقًا',
  'desktop.signOutBlockTitle': 'فواتير لم تُرفع بعد',
  'desktop.signOutUnsent': 'فواتير لم تُرفع بعد: {count} · اتصل بالإنترنت لرفعها، أو راجع مشاكل المزامنة',
  'desktop.signOutUnsentOne': 'فاتورة واحدة لم تُرفع بعد · اتصل بالإنترنت لرفعها، أو راجع مشاكل المزامنة',

  // Marks of bills that wait to upload
  'desktop.invoicePendingUpload': 'بانتظار الرفع',
  'desktop.chipNotUploaded': 'لم تُرفع',
  'desktop.shiftFiguresMissing': 'مبيعات هذه الوردية على الجهاز الآخر غير معروفة هنا بعد. ستظهر عند اكتمال الرفع.',
  'desktop.chipNotUploadedYet': 'لم تُرفع بعد',
  'desktop.chipRejected': 'رفضها الخادم',

  // Answers of the data worker
  'desktop.needsInternet': 'هذا يحتاج إلى الإنترنت. يمكنك متابعة البيع؛ تُحفظ الفواتير على هذا الكمبيوتر.',
  'desktop.needsInternetWrite': 'تعديل الأصناف والإعدادات يحتاج إلى الإنترنت. يمكنك متابعة البيع.',
  'desktop.needsInternetSignIn': 'لا يوجد إنترنت. تسجيل الدخول يحتاج إلى الإنترنت؛ اتصل بالإنترنت وحاول مرة أخرى.',
  'desktop.needsInternetSwitch': 'الانتقال إلى متجر آخر يحتاج إلى الإنترنت. اتصل بالإنترنت وحاول مرة أخرى.',
  'desktop.needsInternetAddBusiness': 'لا يوجد إنترنت. إضافة متجر تحتاج إلى الإنترنت؛ اتصل بالإنترنت وحاول مرة أخرى.',
  'desktop.needsInternetReports': 'التقارير تأتي من الخادم. اتصل بالإنترنت وحاول مرة أخرى. البيع يعمل بدون إنترنت.',
  'desktop.needsInternetLoyalty':
    'استخدام نقاط الولاء يحتاج إلى الإنترنت. اختر طريقة دفع أخرى، أو اتصل بالإنترنت وحاول مرة أخرى.',
  'desktop.checkClock': 'لا يوجد اتصال آمن بالخادم. تحقّق من تاريخ ووقت هذا الكمبيوتر ثم حاول مرة أخرى.',
  'desktop.notTrusted':
    'لا يوجد اتصال آمن بالخادم: برنامج مكافحة الفيروسات أو هذه الشبكة يطّلع على البيانات. يرجى سؤال المسؤول عن هذا الكمبيوتر.',
  'desktop.reauth': 'سجّل الدخول مرة أخرى للمتابعة. فواتيرك محفوظة على هذا الكمبيوتر.',
  'desktop.noSession': 'يرجى تسجيل الدخول.',
  'desktop.forbidden': 'ليست لديك صلاحية لهذا الإجراء. يرجى سؤال صاحب المتجر.',
  'desktop.badRequest': 'هذا غير مسموح به على هذا الكمبيوتر.',
  'desktop.localFailed': 'تعذّر الحفظ على هذا الكمبيوتر. لم يُحفظ شيء؛ يرجى المحاولة مرة أخرى.',
  'desktop.serverBusy': 'الخادم مشغول. لم يُحفظ شيء؛ يرجى المحاولة بعد قليل.',
  'desktop.registerRefused': 'لم يقبل الخادم الصندوق السابق. راجع مشاكل المزامنة.',
  'desktop.rateLimited': 'محاولات كثيرة. يرجى الانتظار بضع دقائق ثم المحاولة مرة أخرى.',
  'desktop.notOnDesktop': 'هذا غير متاح في تطبيق الكمبيوتر.',
  'desktop.maybeSaved': 'تأخّر الخادم في الرد. ربما تم الحفظ - جارٍ التحقق. يرجى مراجعة القائمة قبل الحفظ مرة أخرى.',
  'desktop.stillChecking': 'ما زلنا نتحقق من وصول آخر حفظ إلى الخادم. يرجى الانتظار دقيقة، ثم مراجعة القائمة قبل الحفظ مرة أخرى.',
  'desktop.alreadySaved': 'كان هذا محفوظًا على الخادم من قبل. لم يُضف شيء مرتين.',
  'desktop.stockCheck':
    'ربما تم حفظ آخر تغيير في المخزون بالفعل. راجع مخزون هذا الصنف أولًا؛ واحفظ مرة أخرى فقط إذا لم تجد التغيير.',

  // Screens that need the internet
  'desktop.needsInternetTitle': 'يحتاج إلى الإنترنت',
  'desktop.needsInternetOpensOnline': 'يُفتح هذا عند عودة الإنترنت. يمكنك متابعة البيع.',
  'desktop.backToSales': 'العودة إلى البيع',

  // Updates
  'desktop.updateAvailable': 'يتوفر الإصدار الجديد {version}',
  'desktop.updateMust': 'الإصدار الجديد {version}: يرجى التحديث قريبًا. يمكنك متابعة البيع؛ لن يُحذف شيء من هذا الكمبيوتر.',
  'desktop.updateDownloading': 'جارٍ تنزيل الإصدار {version}… {percent}%. يمكنك متابعة البيع.',
  'desktop.updateReady':
    'الإصدار {version} جاهز. أعد تشغيل التطبيق للتحديث (دقيقة تقريبًا). الفواتير التي لم تُرفع بعد تبقى محفوظة على هذا الكمبيوتر.',
  'desktop.updateBlocks':
    'هذا الإصدار قديم جدًا: الفواتير الجديدة تحتاج إلى الإصدار {version} عند الاتصال بالإنترنت. حدّث الآن. البيع بدون إنترنت لا يتوقف أبدًا.',
  'desktop.updateGraceEnds': 'حدّث قبل \u2068{date}\u2069 لتتمكن من إصدار فواتير جديدة عند الاتصال بالإنترنت.',
  'desktop.updateDownload': 'تنزيل',
  'desktop.updateLater': 'لاحقًا',
  'desktop.updateRestart': 'إعادة التشغيل للتحديث',

  // What's new, About and the Settings card
  'desktop.whatsNew': 'ما الجديد',
  'desktop.whatsNewTitle': 'ما الجديد في {version}',
  'desktop.noNotes': 'لا توجد ملاحظات لهذا الإصدار.',
  'desktop.learnMore': 'اعرف المزيد',
  'desktop.close': 'إغلاق',
  'desktop.syncProblems': 'مشاكل المزامنة',
  'desktop.checkForUpdates': 'البحث عن تحديثات',
  'desktop.checking': 'جارٍ التحقق…',
  'desktop.upToDate': 'لديك أحدث إصدار.',
  'desktop.checkFailed': 'تعذّر البحث عن تحديثات الآن. البيع لا يتأثر.',
  'desktop.checkOffline': 'يحتاج إلى الإنترنت. اتصل بالإنترنت وحاول مرة أخرى.',
  'desktop.aboutTitle': 'حول Zelmar POS',
  'desktop.aboutVersion': 'الإصدار {version}',
  'desktop.aboutProfile': 'الوضع: {profile}',

  // Receipt printer of this computer
  'desktop.printerCardTitle': 'طابعة الإيصالات لهذا الكمبيوتر',
  'desktop.printerCardHelp': 'تُطبع الإيصالات على هذه الطابعة دون سؤال. يُحفظ هذا الإعداد على هذا الكمبيوتر فقط.',
  'desktop.printerChoose': 'طابعة الإيصالات',
  'desktop.printerLoading': 'جارٍ تحميل الطابعات…',
  'desktop.printerNotChosen': 'لم يتم اختيار طابعة بعد (ستظهر نافذة الطباعة)',
  'desktop.printerDialog': 'إظهار نافذة الطباعة في كل مرة',
  'desktop.printerWindowsDefault': 'طابعة Windows الافتراضية',
  'desktop.printerNetwork': 'طابعة شبكة أو طابعة مشتركة (ملف إعدادات الطابعة)',
  'desktop.printerSaved': 'تم حفظ الطابعة.',
  'desktop.printerSettingsFile': 'فتح ملف إعدادات الطابعة',
  'desktop.printerNetworkHelp': 'طابعة ESC/POS على الشبكة (LAN) أو مشتركة، ودرج النقود: اضبطهما في ملف إعدادات الطابعة.',
  'desktop.testPrint': 'طباعة تجريبية',
  'desktop.openDrawer': 'فتح درج النقود',
  'desktop.printShiftReport': 'طباعة تقرير الوردية',
  'desktop.saveLastReceiptPdf': 'حفظ آخر إيصال كملف PDF',
  'desktop.printSent': 'تم الإرسال إلى الطابعة.',
  'desktop.drawerSent': 'تم الإرسال إلى درج النقود.',
});
