// The few ESC/POS commands that a till needs, as the bytes of the printers' command reference. They print the same on every
// such printer, because no code page is ever chosen and no text but printable ASCII is sent.

const ESC = 0x1b;
const GS = 0x1d;
const FS = 0x1c;

export const INIT = Uint8Array.of(ESC, 0x40);
/** Some printers start in a two-byte character mode, which would swallow every second letter. */
export const CANCEL_KANJI = Uint8Array.of(FS, 0x2e);
export const PARTIAL_CUT = Uint8Array.of(GS, 0x56, 1);
export const LF = Uint8Array.of(0x0a);

export const Align = Object.freeze({ Left: 0, Center: 1, Right: 2 });
export type Align = (typeof Align)[keyof typeof Align];

const PULSE_ON = 25; // steps of 2 ms
const PULSE_OFF = 250;
const LINES_TO_CUTTER = 3;
const MAX_EXTRA_LINES = 5;

/** A whole number that fits a byte; anything else counts as 0. */
function byteOf(value: number): number {
  const number = Math.trunc(Number(value));
  return Number.isNaN(number) ? 0 : Math.min(255, Math.max(0, number));
}

export const align = (to: Align): Uint8Array => Uint8Array.of(ESC, 0x61, to);

export const bold = (on: boolean): Uint8Array => Uint8Array.of(ESC, 0x45, on ? 1 : 0);

/** Widths and heights from 1 to 8 times the normal size. */
export function textSize(width = 1, height = 1): Uint8Array {
  const step = (factor: number) => Math.min(8, Math.max(1, byteOf(factor))) - 1;
  return Uint8Array.of(GS, 0x21, step(width) * 16 + step(height));
}

export const feedLines = (lines: number): Uint8Array => Uint8Array.of(ESC, 0x64, byteOf(lines));

/** Pin 0 is the connector's pin 2, any other its pin 5; times in steps of 2 ms. */
export function drawerKick(pin = 0, on = PULSE_ON, off = PULSE_OFF): Uint8Array {
  return Uint8Array.of(ESC, 0x70, pin === 0 ? 0 : 1, byteOf(on), byteOf(off));
}

export function concat(parts: readonly Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

/** Opens the cash drawer without using paper. */
export const drawerKickJob = (): Uint8Array => concat([INIT, drawerKick()]);

export interface JobEnd {
  /** The shop's extra blank lines. */
  readonly endLines?: number;
  readonly cut?: boolean;
  /** Opens the drawer with the job's last bytes. */
  readonly kick?: boolean;
}

export function jobEnd({ endLines = 0, cut = true, kick = false }: JobEnd = {}): Uint8Array {
  const lines = LINES_TO_CUTTER + Math.min(MAX_EXTRA_LINES, byteOf(endLines));
  return concat([feedLines(lines), ...(cut ? [PARTIAL_CUT] : []), ...(kick ? [drawerKick()] : [])]);
}
