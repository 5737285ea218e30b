import { leadingKeyOf } from '../../../rules/dateKeys.ts';

/** A day for the text of a message, in the reader's language: "5 Mar 2024". Empty when `key` is no day. */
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
