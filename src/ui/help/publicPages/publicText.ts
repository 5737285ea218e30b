// Texts in the head of the public pages that no dictionary contains.

const ENGLISH = { logoText: 'POS', navDownload: 'Download', navWhatsNew: "What's new" };
type PublicTextKey = keyof typeof ENGLISH;

const TEXTS: Readonly<Record<string, Partial<Readonly<Record<PublicTextKey, string>>>>> = {
  ar: { navDownload: 'تنزيل', navWhatsNew: 'ما الجديد' },
};

export const publicText = (lang: string, key: PublicTextKey): string => TEXTS[lang]?.[key] ?? ENGLISH[key];
