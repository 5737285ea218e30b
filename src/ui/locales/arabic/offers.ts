export const offers = {
  title: 'عروض واتساب',
  sendOfferButton: 'إرسال عرض عبر واتساب',

  // Message
  templateLabel: 'القالب',
  template: {
    birthday: 'عيد ميلاد',
    festival: 'عيد',
    newItems: 'أصناف جديدة',
    custom: 'مخصص',
  },
  text: {
    birthday: {
      personal: 'عيد ميلاد سعيد {name}! 🎂 خصم 10% في {shop} حتى {date}.\n{link}',
    },
    festival: {
      personal: 'مرحبًا {name}، أطيب التهاني بالعيد من {shop}! 🎉 استمتعوا بعروضنا الخاصة حتى {date}.\n{link}',
      general: 'أطيب التهاني بالعيد من {shop}! 🎉 استمتعوا بعروضنا الخاصة حتى {date}.\n{link}',
    },
    newItems: {
      personal: 'مرحبًا {name}، وصلت أصناف جديدة إلى {shop}! ✨ زورونا وجرّبوها قبل {date}.\n{link}',
      general: 'وصلت أصناف جديدة إلى {shop}! ✨ زورونا وجرّبوها قبل {date}.\n{link}',
    },
  },
  personalLabel: 'رسالة لعميل واحد (بالاسم)',
  generalLabel: 'رسالة المشاركة (بدون اسم)',
  placeholdersHint: 'يمكنك استخدام {name} و {shop} و {date} و {link}.',
  validTill: 'العرض سارٍ حتى',
  addStoreLink: 'إضافة رابط متجري',
  preview: 'معاينة',
  emptyText: 'يرجى كتابة رسالة أولًا.',
  tooLong: 'الرسالة طويلة جدًا (عدد الأحرف {count} من {max}). يرجى اختصارها.',
  generalHasName: 'رسالة المشاركة تصل إلى كثيرين، لذلك لا يمكن أن تحتوي على {name}. يرجى حذف {name}.',

  // To many at once
  share: 'مشاركة عبر واتساب',
  shareHint: 'تختار داخل واتساب المحادثات أو قائمة البث أو المجموعة أو حالتك. وتضغط الإرسال بنفسك.',
  birthdayNoShare: 'عروض عيد الميلاد تُرسل إلى عميل واحد في كل مرة – استخدم "أعياد ميلاد اليوم" أدناه.',

  // To one customer
  sendToOne: 'إرسال إلى عميل واحد',
  selectedCustomer: 'العميل المحدد',
  clearSelected: 'عرض الكل',
  search: 'بحث…',
  filterAll: 'كل من لديهم هاتف',
  filterBirthdays: 'أعياد ميلاد اليوم 🎂',
  counts: 'لديهم هاتف: {withPhone} · تم تخطيهم: {skipped} (بدون هاتف)',
  countsOptedOut: 'أوقفوا واتساب: {count}',
  loadMore: 'عرض المزيد',
  send: 'إرسال ◂',
  skipped: 'تم تخطيه',
  optedOut: 'أوقف واتساب',
  noPhone: '(بدون هاتف)',
  openedAt: 'فُتح {time}',
  openedNote: '"فُتح" تعني أن واتساب فُتح فقط، لا أن الرسالة أُرسلت.',
  openWhatsApp: 'فتح واتساب',
  popupBlocked: 'منع المتصفح فتح الصفحة الجديدة. اضغط على الرابط لفتح واتساب:',

  // Nobody in the list
  emptyNoPhone: 'لا يوجد عملاء لديهم رقم هاتف بعد.',
  addCustomer: 'إضافة عميل',
  emptyBirthdays: 'لا توجد أعياد ميلاد اليوم.',
  emptySearch: 'لا يوجد عملاء يطابقون بحثك.',
  offline: 'لا يوجد إنترنت. قائمة العملاء تحتاج إلى الإنترنت؛ أما "مشاركة عبر واتساب" فتبقى تعمل.',
  error: 'تعذّر تحميل العملاء. يرجى المحاولة مرة أخرى.',
  retry: 'إعادة المحاولة',
};
