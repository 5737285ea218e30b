// The assistant's texts in three languages: English, one that is written from right to left and one with tall letters, which is
// enough to test how a till shows them. Questions in any other language are answered in English.

export type Period = 'today' | 'yesterday' | 'week' | 'month';

/** The questions that the assistant can answer. */
export type Intent = 'TotalSales' | 'TopItems' | 'ItemSales' | 'Payments' | 'UpiSales' | 'Refunds' | 'LowStock' | 'CustomersOwe';

export interface Words {
  readonly periods: Readonly<Record<Period, string>>;
  /** `item` is the name of the product that was asked about. */
  readonly titles: Readonly<Record<Intent, (period: string, item: string) => string>>;
  readonly questions: Readonly<Record<Exclude<Intent, 'ItemSales'>, (period: string) => string>>;
  readonly chips: Readonly<Record<'sales' | 'items' | 'upi' | 'stock' | 'refunds' | 'dues', string>>;
  readonly groups: readonly [sales: string, items: string, customers: string];
  readonly soon: readonly string[];
  readonly bills: (count: number) => string;
  readonly compared: (percent: number, weekday: string) => string;
  /** The answer as it is read aloud. */
  readonly spoken: (title: string, figure: string) => string;
  readonly afterRefunds: string;
  readonly nothing: string;
  readonly which: string;
  readonly meant: string;
  readonly notUnderstood: string;
  readonly notYet: string;
  readonly noRight: string;
  readonly noUpi: string;
}

const english: Words = {
  periods: { today: 'today', yesterday: 'yesterday', week: 'this week', month: 'this month' },
  titles: {
    TotalSales: (period) => `Total sales ${period}`,
    TopItems: (period) => `Top items ${period}`,
    ItemSales: (period, item) => `${item} sold ${period}`,
    Payments: (period) => `Payments ${period}`,
    UpiSales: (period) => `Paid by UPI ${period}`,
    Refunds: (period) => `Refunds ${period}`,
    LowStock: () => 'Low or out of stock',
    CustomersOwe: () => 'Customers owe you',
  },
  questions: {
    TotalSales: (period) => `What did I sell ${period}?`,
    TopItems: (period) => `Which items sold most ${period}?`,
    Payments: (period) => `How did customers pay ${period}?`,
    UpiSales: (period) => `How much came in by UPI ${period}?`,
    Refunds: (period) => `How much did I refund ${period}?`,
    LowStock: () => 'What is running low?',
    CustomersOwe: () => 'Who owes me money?',
  },
  chips: {
    sales: "Today's sales",
    items: 'Top items',
    upi: 'UPI today',
    stock: 'Low stock',
    refunds: 'Refunds today',
    dues: 'Who owes money',
  },
  groups: ['Sales', 'Items and stock', 'Customers'],
  soon: ['How much profit did I make this month?', 'Which hours are the busiest?'],
  bills: (count) => `${count} ${count === 1 ? 'bill' : 'bills'}`,
  compared: (percent, weekday) => `${Math.abs(percent)}% ${percent < 0 ? 'less' : 'more'} than last ${weekday}`,
  spoken: (title, figure) => `${title}: ${figure}.`,
  afterRefunds: 'Refunded items are taken off.',
  nothing: 'Nothing yet.',
  which: 'Which one do you mean?',
  meant: 'Did you mean one of these?',
  notUnderstood: 'I did not understand that. Try one of these:',
  notYet: "I can't answer that yet. Try one of these:",
  noRight: 'You may not see this report. Ask the owner of the shop.',
  noUpi: 'This shop takes no payments by UPI. Try one of these:',
};

const arabic: Words = {
  periods: { today: 'اليوم', yesterday: 'أمس', week: 'هذا الأسبوع', month: 'هذا الشهر' },
  titles: {
    TotalSales: (period) => `إجمالي المبيعات ${period}`,
    TopItems: (period) => `الأكثر مبيعًا ${period}`,
    ItemSales: (period, item) => `مبيعات ${item} ${period}`,
    Payments: (period) => `المدفوعات ${period}`,
    UpiSales: (period) => `المدفوع عبر UPI ${period}`,
    Refunds: (period) => `المرتجعات ${period}`,
    LowStock: () => 'مخزون منخفض أو نافد',
    CustomersOwe: () => 'المستحق على العملاء',
  },
  questions: {
    TotalSales: (period) => `كم بعت ${period}؟`,
    TopItems: (period) => `ما الأصناف الأكثر مبيعًا ${period}؟`,
    Payments: (period) => `كيف دفع العملاء ${period}؟`,
    UpiSales: (period) => `كم دُفع عبر UPI ${period}؟`,
    Refunds: (period) => `كم بلغت المرتجعات ${period}؟`,
    LowStock: () => 'ما الذي أوشك على النفاد؟',
    CustomersOwe: () => 'من عليه مبالغ مستحقة؟',
  },
  chips: {
    sales: 'مبيعات اليوم',
    items: 'الأكثر مبيعًا',
    upi: 'UPI اليوم',
    stock: 'مخزون منخفض',
    refunds: 'مرتجعات اليوم',
    dues: 'المبالغ المستحقة',
  },
  groups: ['المبيعات', 'الأصناف والمخزون', 'العملاء'],
  soon: ['كم ربحت هذا الشهر؟', 'ما أكثر الساعات ازدحامًا؟'],
  bills: (count) => `عدد الفواتير: ${count}`,
  compared: (percent, weekday) => `${percent < 0 ? 'أقل' : 'أكثر'} بنسبة ${Math.abs(percent)}% من ${weekday} الماضي`,
  spoken: (title, figure) => `${title}: ${figure}.`,
  afterRefunds: 'بعد خصم الأصناف المرتجعة.',
  nothing: 'لا شيء حتى الآن.',
  which: 'أيها تقصد؟',
  meant: 'هل تقصد أحد هذه؟',
  notUnderstood: 'لم أفهم ذلك. جرّب أحد هذه:',
  notYet: 'لا يمكنني الإجابة عن ذلك بعد. جرّب أحد هذه:',
  noRight: 'لا يُسمح لك بعرض هذا التقرير. اسأل مالك المتجر.',
  noUpi: 'لا يقبل هذا المتجر الدفع عبر UPI. جرّب أحد هذه:',
};

const tamil: Words = {
  periods: { today: 'இன்று', yesterday: 'நேற்று', week: 'இந்த வாரம்', month: 'இந்த மாதம்' },
  titles: {
    TotalSales: (period) => `${period} மொத்த விற்பனை`,
    TopItems: (period) => `${period} அதிகம் விற்ற பொருட்கள்`,
    ItemSales: (period, item) => `${period} ${item} விற்பனை`,
    Payments: (period) => `${period} வந்த பேமெண்ட்கள்`,
    UpiSales: (period) => `${period} UPI மூலம் வந்தது`,
    Refunds: (period) => `${period} ரீஃபண்ட்கள்`,
    LowStock: () => 'குறைந்த அல்லது தீர்ந்த கையிருப்பு',
    CustomersOwe: () => 'வாடிக்கையாளர்கள் தர வேண்டியது',
  },
  questions: {
    TotalSales: (period) => `${period} எவ்வளவு விற்றது?`,
    TopItems: (period) => `${period} எந்தப் பொருட்கள் அதிகம் விற்றன?`,
    Payments: (period) => `${period} வாடிக்கையாளர்கள் எப்படிப் பணம் செலுத்தினர்?`,
    UpiSales: (period) => `${period} UPI மூலம் எவ்வளவு வந்தது?`,
    Refunds: (period) => `${period} எவ்வளவு ரீஃபண்ட் கொடுத்தோம்?`,
    LowStock: () => 'எந்தப் பொருட்கள் தீரப் போகின்றன?',
    CustomersOwe: () => 'யார் பணம் தர வேண்டும்?',
  },
  chips: {
    sales: 'இன்றைய விற்பனை',
    items: 'அதிகம் விற்றவை',
    upi: 'இன்று UPI',
    stock: 'குறைந்த கையிருப்பு',
    refunds: 'இன்றைய ரீஃபண்ட்கள்',
    dues: 'யார் தர வேண்டும்',
  },
  groups: ['விற்பனை', 'பொருட்கள், கையிருப்பு', 'வாடிக்கையாளர்கள்'],
  soon: ['இந்த மாதம் எவ்வளவு லாபம்?', 'எந்த நேரத்தில் கூட்டம் அதிகம்?'],
  bills: (count) => `${count} பில்கள்`,
  compared: (percent, weekday) => `${Math.abs(percent)}% ${percent < 0 ? 'குறைவு' : 'அதிகம்'} (கடந்த ${weekday})`,
  spoken: (title, figure) => `${title}: ${figure}.`,
  afterRefunds: 'திரும்பிய பொருட்கள் கழிக்கப்பட்டன.',
  nothing: 'இதுவரை எதுவும் இல்லை.',
  which: 'எதைக் கேட்கிறீர்கள்?',
  meant: 'இவற்றில் ஒன்றைக் கேட்டீர்களா?',
  notUnderstood: 'அது புரியவில்லை. இவற்றில் ஒன்றை முயலவும்:',
  notYet: 'இதற்கு இன்னும் பதில் சொல்ல முடியாது. இவற்றில் ஒன்றை முயலவும்:',
  noRight: 'இந்த அறிக்கையைப் பார்க்க உங்களுக்கு அனுமதி இல்லை. கடை உரிமையாளரிடம் கேளுங்கள்.',
  noUpi: 'இந்தக் கடை UPI பேமெண்ட் ஏற்பதில்லை. இவற்றில் ஒன்றை முயலவும்:',
};

const ALL: Readonly<Record<string, Words>> = { en: english, ar: arabic, ta: tamil };

export function wordsIn(locale: string): { readonly lang: string; readonly words: Words } {
  const wanted = locale.toLowerCase().split(/[-_]/, 1)[0] ?? '';
  const words = Object.hasOwn(ALL, wanted) ? ALL[wanted] : undefined;
  return words ? { lang: wanted, words } : { lang: 'en', words: english };
}
