const SIGN = /^[+＋←→]\s*/;

/** "+ Add Category" and "← Back" for keys that draw the sign themselves: as an icon it turns with the page. */
export const withoutSign = (text: string): string => text.replace(SIGN, '');
