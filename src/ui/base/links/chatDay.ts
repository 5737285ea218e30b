import { leadingKeyOf } from '../../../rules/dateKeys.ts';

/** A day as a message names it, in the reader's words: "5 Mar 2024". Empty for no day. */
export function whatsAppDateText(key: string | null, language: string): string {
  const day = leadingKeyOf(key);
  if (day === null) return '';
  const locale = language === '' || language === 'en' ? 'en-GB' : language;
  const written = new Intl.DateTimeFormat(`${locale}-u-ca-gregory-nu-latn`, {
    timeZone: 'UTC',
    day: 'numeric',
    month: 'short',
    year: 'numeric',
  });
  return written.format(new Date(`${day}T00:00:00Z`));
}
