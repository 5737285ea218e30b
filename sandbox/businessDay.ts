// Business days are days in the shop's own time zone, whatever the zone of the computer that asks.

export const DAY_MS = 86_400_000;

/** Gives the business day "YYYY-MM-DD" of a moment. */
export function dayFormatter(timeZone: string): (ms: number) => string {
  const format = new Intl.DateTimeFormat('en-CA', { timeZone, year: 'numeric', month: '2-digit', day: '2-digit' });
  return (ms) => format.format(ms);
}

/** Gives the hour of a moment in the shop, 0 to 23. */
export function hourFormatter(timeZone: string): (ms: number) => number {
  const format = new Intl.DateTimeFormat('en-GB', { timeZone, hour: '2-digit', hourCycle: 'h23' });
  return (ms) => Number(format.format(ms));
}

/** Adds days to a date such as "2026-12-14". */
export function addDays(day: string, days: number): string {
  return new Date(Date.parse(day) + days * DAY_MS).toISOString().slice(0, 10);
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "2026-12" as "Dec 2026". */
export function monthName(month: string): string {
  return `${MONTHS[Number(month.slice(5, 7)) - 1]} ${month.slice(0, 4)}`;
}

/** Turns "2026-12-14" into "14-Dec-2026", the form used in cash movements. */
export function shortDate(day: string): string {
  const [year = '', month = '1', date = ''] = day.split('-');
  return `${date}-${MONTHS[Number(month) - 1]}-${year}`;
}
