// The text of the strip that says what is only on this computer. It has room for one message, so the first one that applies is shown.

import type { NotUploaded } from '../../../contracts/syncStatus.ts';
import { type SyncSnapshot, sessionEndedOf } from '../../base/status/syncStatusStore.ts';
import type { KindsTemplate } from '../../base/status/unsentKinds.ts';
import type { DesktopKey } from '../../locales/desktop/english.ts';
import type { TextValues } from '../../locales/fillText.ts';
import { withOneSuffix } from '../../locales/fillText.ts';

export interface StripState {
  readonly word: 'restarting' | 'reauth' | 'parked' | 'alarm' | 'waiting' | 'uploaded';
  readonly tone: 'amber' | 'red' | 'green';
  readonly text: string;
  /** What the figures on the screen lack; empty when they are complete. */
  readonly note: string;
  /** What a click opens; null when it opens nothing. */
  readonly opens: 'signIn' | 'problems' | null;
}

export interface StripWords {
  /** A text of the desktop edition. */
  readonly say: (key: DesktopKey, values?: TextValues) => string;
  /** Names the kinds of waiting items; empty while only bills wait. */
  readonly kinds: (template: KindsTemplate) => string;
  readonly money: (amount: number) => string;
}

export interface StripInput {
  readonly snapshot: SyncSnapshot;
  /** Epoch ms. */
  readonly now: number;
  /** True right after the last waiting item was uploaded. */
  readonly isDone: boolean;
  readonly notUploaded: NotUploaded | null;
}

/** A text that has a separate form for a count of one. */
type CountedKey = { [Key in DesktopKey]: `${Key}One` extends DesktopKey ? Key : never }[DesktopKey];

const ALARM_AFTER_MS = 30 * 60_000;

const WAITING = { ofBills: 'desktop.notUploadedStrip', ofRefunds: 'desktop.notUploadedStripRefunds' } as const;
/** For figures that were loaded before the upload. */
const UPLOADED = { ofBills: 'desktop.notIncluded', ofRefunds: 'desktop.notIncludedRefunds' } as const;

function noteOf(
  missing: NotUploaded | null,
  { ofBills, ofRefunds }: typeof WAITING | typeof UPLOADED,
  { say, money }: StripWords,
): string {
  if (!missing) return '';
  const { bills, amount, refunds, refundAmount } = missing;
  const parts = [
    bills > 0 && say(withOneSuffix(ofBills, bills), { count: bills, amount: money(amount) }),
    refunds > 0 && say(withOneSuffix(ofRefunds, refunds), { count: refunds, amount: money(refundAmount) }),
  ];
  return parts.filter(Boolean).join(' · ');
}

/** Null: nothing is shown. */
export function uploadStrip({ snapshot, now, isDone, notUploaded }: StripInput, words: StripWords): StripState | null {
  const { say, kinds } = words;
  const { state, unsent } = snapshot;
  const counted = (key: CountedKey, count: number) => say(withOneSuffix(key, count), { count });
  const signInText = () => kinds('frozenWhat') || counted('desktop.signInToUpload', unsent);

  if (state === 'Restarting') {
    return { word: 'restarting', tone: 'amber', text: say('desktop.restartingSync'), note: '', opens: null };
  }
  if (sessionEndedOf(snapshot)) {
    const text = unsent > 0 ? signInText() : say('desktop.sessionEnded');
    return { word: 'reauth', tone: 'amber', text, note: '', opens: 'signIn' };
  }
  if (unsent === 0) {
    const note = noteOf(notUploaded, UPLOADED, words);
    if (!isDone && note === '') return null;
    const tone = note === '' ? 'green' : 'amber'; // in the small form without text, a green sign would say that nothing is missing
    return { word: 'uploaded', tone, text: say('desktop.allUploaded'), note, opens: null };
  }
  if (state === 'Reauth') return { word: 'reauth', tone: 'amber', text: signInText(), note: '', opens: null };

  const note = noteOf(notUploaded, WAITING, words);
  const refused = Math.min(unsent, Math.max(0, snapshot.conflicts));
  if (refused > 0) {
    return { word: 'parked', tone: 'red', text: counted('desktop.needsLook', refused), note, opens: 'problems' };
  }
  const { oldestUnsentAt } = snapshot;
  if (oldestUnsentAt && now - oldestUnsentAt >= ALARM_AFTER_MS) {
    const text = kinds('alarmWhat') || counted('desktop.notUploaded', unsent);
    return { word: 'alarm', tone: 'red', text, note, opens: 'problems' };
  }
  const text = kinds('waitingWhat') || counted('desktop.waitingToUpload', unsent);
  return { word: 'waiting', tone: 'amber', text, note, opens: 'problems' };
}
