// The day of a sale is the shop's day, not the computer's: a till may stand in one zone and be set to another.

/** The account's key under which the business's IANA zone is kept. */
export const TIME_ZONE_KEY = 'worker.timeZone';

/** Writes epoch milliseconds as "yyyy-MM-dd" in the zone; nothing when the zone is missing or unknown to the platform. */
export function businessDateFormatter(zone: string | null | undefined): ((ms: number) => string) | undefined {
  if (!zone) return undefined;
  let format: Intl.DateTimeFormat;
  try {
    format = new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', {
      timeZone: zone,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
    });
  } catch {
    return undefined;
  }
  return (ms) => {
    if (!Number.isFinite(ms) || ms <= 0) return '';
    const parts = Object.fromEntries(format.formatToParts(ms).map(({ type, value }) => [type, value]));
    return `${(parts.year ?? '').padStart(4, '0')}-${parts.month}-${parts.day}`;
  };
}
