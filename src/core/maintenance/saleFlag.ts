// Memory shared by the data worker and its maintenance thread: whether a bill is being paid, when the cashier was last active,
// whether a maintenance step is running. Both sides read it without waiting; a message or a lock would hold up a bill.

/** The shared block itself; it is handed to the thread at its start, never copied. */
export type SaleFlag = SharedArrayBuffer;

export interface SaleFlagReading {
  readonly inFlight: number;
  readonly lastEndAt: number;
  readonly lastActivityAt: number;
}

// Each slot is a 64-bit integer with one writing thread: the data worker writes the sale's slots, the thread its own two.
// Times are wall-clock milliseconds, the one time base that both threads read alike.
const IN_FLIGHT = 0;
const LAST_END_AT = 1;
const MAINTENANCE_BUSY = 2;
const LAST_ACTIVITY_AT = 3;
const MAINTENANCE_COOLDOWN_UNTIL = 4;
const CLOSING = 5;

const SLOTS = 6;
const SLOT_BYTES = 8;

/** The longest rest after a maintenance step. */
export const COOLDOWN_MAX_MS = 2_000;

/** A block of an older layout lacks the last slots: they read as 0 and writes to them do nothing. */
function load(flag: SaleFlag | null | undefined, slot: number): number {
  if (!flag) return 0;
  const slots = new BigInt64Array(flag);
  return slot < slots.length ? Number(Atomics.load(slots, slot)) : 0;
}

function store(flag: SaleFlag, slot: number, value: number): void {
  const slots = new BigInt64Array(flag);
  if (slot < slots.length) Atomics.store(slots, slot, BigInt(Math.floor(value)));
}

/** Returns 0 for a time further ahead than any rest: the clock was set back, and uploads would wait for that time again. */
function loadTime(flag: SaleFlag | null | undefined, slot: number, nowMs: number): number {
  const at = load(flag, slot);
  return at > nowMs + COOLDOWN_MAX_MS ? 0 : at;
}

export function createSaleFlag(nowMs = Date.now()): SaleFlag {
  const flag = new SharedArrayBuffer(SLOTS * SLOT_BYTES);
  store(flag, LAST_ACTIVITY_AT, nowMs); // a till that has just opened hasn't been idle for hours
  return flag;
}

export function saleStart(flag: SaleFlag, nowMs = Date.now()): void {
  Atomics.add(new BigInt64Array(flag), IN_FLIGHT, 1n);
  store(flag, LAST_ACTIVITY_AT, nowMs);
}

export function saleEnd(flag: SaleFlag, nowMs = Date.now()): void {
  store(flag, LAST_END_AT, nowMs); // stored first: a thread that reads 0 bills in flight must also find this time
  const before = Atomics.sub(new BigInt64Array(flag), IN_FLIGHT, 1n);
  if (before <= 0n) store(flag, IN_FLIGHT, 0);
}

export function noteActivity(flag: SaleFlag, nowMs = Date.now()): void {
  store(flag, LAST_ACTIVITY_AT, nowMs);
}

/** Tells the maintenance thread that the program is closing: nobody sells any more, so a copy needn't spare the bills. */
export function setClosing(flag: SaleFlag): void {
  store(flag, CLOSING, 1);
}

export const isClosing = (flag: SaleFlag): boolean => load(flag, CLOSING) !== 0;

export function setMaintenanceBusy(flag: SaleFlag, on: boolean): void {
  store(flag, MAINTENANCE_BUSY, on ? 1 : 0);
}

export function setMaintenanceCooldown(flag: SaleFlag, untilMs: number): void {
  store(flag, MAINTENANCE_COOLDOWN_UNTIL, untilMs);
}

/** True during a step of the maintenance thread and for a while after a long one, until the drive has caught up. */
export function maintenanceBusy(flag: SaleFlag | null | undefined, nowMs = Date.now()): boolean {
  return load(flag, MAINTENANCE_BUSY) !== 0 || nowMs < loadTime(flag, MAINTENANCE_COOLDOWN_UNTIL, nowMs);
}

export function readSaleFlag(flag: SaleFlag | null | undefined): SaleFlagReading {
  const inFlight = load(flag, IN_FLIGHT);
  const lastEndAt = load(flag, LAST_END_AT);
  return { inFlight, lastEndAt, lastActivityAt: load(flag, LAST_ACTIVITY_AT) };
}

/** How long no bill was paid and nobody touched the till; 0 while a write request is in flight. */
export function idleForMs(flag: SaleFlag | null | undefined, nowMs = Date.now()): number {
  const lastAt = Math.max(loadTime(flag, LAST_END_AT, nowMs), loadTime(flag, LAST_ACTIVITY_AT, nowMs));
  return load(flag, IN_FLIGHT) > 0 ? 0 : Math.max(0, nowMs - lastAt);
}
