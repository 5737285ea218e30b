// The number printed on a receipt, made without asking a server: the time of the sale, and random digits at the end so that two
// tills of one shop don't produce the same number.

/** A time in the shop's time zone. */
export interface ShopTime {
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly hour: number;
  readonly minute: number;
  readonly second: number;
}

/** 21 digits. `random` is a whole number below 10,000. */
export function receiptNumberOf(time: ShopTime, milliseconds: number, random: number): string {
  const { year, month, day, hour, minute, second } = time;
  const digits = (value: number, length: number) => String(value).padStart(length, '0');
  return (
    digits(year, 4) +
    [month, day, hour, minute, second].map((value) => digits(value, 2)).join('') +
    digits(milliseconds, 3) +
    digits(random, 4)
  );
}
