// The date of a sale is the date in the shop's time zone, because the computer may be set to another one.

/** The storage key, in each account, of the business's IANA time zone. */
export const TIME_ZONE_KEY = 'worker.timeZone';

/** A function that writes epoch ms as "yyyy-MM-dd" in the zone; undefined when the zone is missing or unknown to Node.js. */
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
