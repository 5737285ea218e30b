/** "1:42 PM" */
export function clockText(now: Date): string {
  const hours = now.getHours();
  return `${hours % 12 || 12}:${String(now.getMinutes()).padStart(2, '0')} ${hours < 12 ? 'AM' : 'PM'}`;
}

const DAY = new Intl.DateTimeFormat('en-GB', { day: '2-digit', month: 'short', year: 'numeric' });

/** "30 DEC 2026" */
export const ticketDay = (now: Date): string => DAY.format(now).toUpperCase();
