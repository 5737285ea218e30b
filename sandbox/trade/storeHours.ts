// When the online store is open. The shop writes its hours as on a sign, "Fri - Sat 6:00 PM - 2:00 AM", in its own time zone.
// Lines that can't be read are ignored; when none can be read, the store is open.

import { DAY_MS } from '../businessDay.ts';

export interface Opening {
  readonly open: boolean;
  /** Such as "Mon 8:00 AM"; empty while the store is open, and when its hours are not known. */
  readonly nextOpening: string;
}

/** In minutes from Sunday 0:00; the end may lie in the next week. */
interface Span {
  readonly start: number;
  readonly end: number;
}

const DAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];
const MINUTE_MS = 60_000;
const DAY = DAY_MS / MINUTE_MS;
const WEEK = 7 * DAY;
const LINE = /^([a-z]+)(?:\s*[-–]\s*([a-z]+))?\s+(\d[^-–]*)[-–]\s*(\d.*)$/i;
const TIME = /^(\d{1,2})(?::(\d{2}))?\s*([ap]m)?$/i;

const dayOf = (name: string | undefined) => DAYS.indexOf((name ?? '').slice(0, 3).toLowerCase());

function minuteOf(time: string | undefined): number | null {
  const [, hours, minutes = '0', half] = TIME.exec((time ?? '').trim()) ?? [];
  if (hours === undefined) return null;
  const hour = half ? (Number(hours) % 12) + (/pm/i.test(half) ? 12 : 0) : Number(hours);
  return hour * 60 + Number(minutes);
}

function spansIn(line: string): readonly Span[] {
  const [, first, last = first, from, to] = LINE.exec(line.trim()) ?? [];
  const [firstDay, lastDay, opens, closes] = [dayOf(first), dayOf(last), minuteOf(from), minuteOf(to)];
  if (firstDay < 0 || lastDay < 0 || opens === null || closes === null) return [];
  const days = ((lastDay - firstDay + 7) % 7) + 1;
  const length = closes > opens ? closes - opens : closes + DAY - opens; // closing after midnight belongs to the same evening
  return Array.from({ length: days }, (_, at) => {
    const start = ((firstDay + at) % 7) * DAY + opens;
    return { start, end: start + length };
  });
}

function minuteOfWeek(now: number, timeZone: string): number {
  const format = new Intl.DateTimeFormat('en-GB', {
    timeZone,
    weekday: 'short',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  });
  const part = Object.fromEntries(format.formatToParts(now).map(({ type, value }) => [type, value]));
  return dayOf(part.weekday) * DAY + Number(part.hour) * 60 + Number(part.minute);
}

function nameOf(minute: number): string {
  const day = DAYS[Math.floor(minute / DAY)] ?? '';
  const [hour, rest] = [Math.floor((minute % DAY) / 60), minute % 60];
  return `${day.slice(0, 1).toUpperCase()}${day.slice(1)} ${hour % 12 || 12}:${String(rest).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
}

export function openingAt(lines: readonly string[], timeZone: string, now: number): Opening {
  const spans = lines.flatMap(spansIn);
  if (spans.length === 0) return { open: true, nextOpening: '' };
  const minute = minuteOfWeek(now, timeZone);
  const isIn = ({ start, end }: Span) => (minute >= start && minute < end) || minute + WEEK < end;
  if (spans.some(isIn)) return { open: true, nextOpening: '' };
  const waits = spans.map(({ start }) => (start - minute + WEEK) % WEEK);
  return { open: false, nextOpening: nameOf((minute + Math.min(...waits)) % WEEK) };
}
