const SIGN = /^(?:[+＋←→■]|\p{Extended_Pictographic}\ufe0f?)\s*|\s*\p{Extended_Pictographic}\ufe0f?$/gu;

/** "+ Add Category", "← Back" and "Birthdays today 🎂" for buttons that draw the sign themselves: as an icon it turns with the page. */
export const withoutSign = (text: string): string => text.replace(SIGN, '');
