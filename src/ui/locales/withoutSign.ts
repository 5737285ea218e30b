const SIGN = /^(?:[+＋←→■]|\p{Extended_Pictographic}\ufe0f?)\s*/u;

/** "+ Add Category", "← Back" and "📋 All questions" for keys that draw the sign themselves: as an icon it turns with the page. */
export const withoutSign = (text: string): string => text.replace(SIGN, '');
