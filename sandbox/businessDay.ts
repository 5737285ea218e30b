// Business days are days in the shop's own time zone, whatever the zone of the computer that asks.

export const DAY_MS = 86_400_000;

/** Gives the business day "YYYY-MM-DD" of a moment. */
export function dayFormatter(timeZone: string): (ms: number) => string {
  const format = new Intl.DateTimeFormat('en-CA', { timeZone, year: 'numeric', month: '2-digit', day: '2-digit' });
  return (ms) => format.format(ms);
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "2026-12-14" as "14-Dec-2026", the form in which cash movements carry their day. */
export function shortDate(day: string): string {
  const [year = '', month = '1', date = ''] = day.split('-');
  return `${date}-${MONTHS[Number(month) - 1]}-${year}`;
}
