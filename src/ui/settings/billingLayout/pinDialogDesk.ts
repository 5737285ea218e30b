// Turns the PIN lock on or off, or changes the PIN. One field asks for up to three PINs in turn; a new one has to be typed twice, because
// the digits are hidden.

import { isValidPin, sanitizePinInput } from '../../../rules/session/pin.ts';
import { createView } from '../../base/desk.ts';
import type { PinLockActions } from '../../session/lock/pinLock.ts';

export type PinMode = 'on' | 'off' | 'change';
export type PinStep = 'current' | 'new' | 'confirm';

export interface PinDialogView {
  readonly step: PinStep;
  readonly typed: string;
  readonly problem: 'invalidFormat' | 'mismatch' | 'wrongPin' | 'lockedSettings' | null;
  readonly isSaving: boolean;
  /** True when the PIN lock was changed and the dialog can close. */
  readonly isDone: boolean;
}

type Lock = Pick<PinLockActions, 'turnOn' | 'turnOff' | 'checkCurrent' | 'changePin'>;
type Answer = Awaited<ReturnType<Lock['turnOn'] | Lock['turnOff']>>;

function problemOf(answer: Answer): PinDialogView['problem'] {
  if (typeof answer === 'string') return 'invalidFormat';
  return 'locked' in answer ? 'lockedSettings' : 'wrongPin';
}

export function createPinDialogDesk(mode: PinMode, lock: Lock) {
  const first: PinStep = mode === 'on' ? 'new' : 'current';
  const { change, ...shown } = createView<PinDialogView>({
    step: first,
    typed: '',
    problem: null,
    isSaving: false,
    isDone: false,
  });
  let current = '';
  let chosen = ''; // the new PIN, until it was typed again

  const ask = (step: PinStep, problem: PinDialogView['problem'] = null) => change({ step, typed: '', problem, isSaving: false });

  async function save(pin: string): Promise<void> {
    change({ isSaving: true });
    const { step } = shown.view();
    if (step === 'current' && mode === 'change') {
      const answer = await lock.checkCurrent(pin);
      if (answer !== 'ok' && answer !== 'noPin') return ask(step, problemOf(answer));
      current = pin;
      return ask('new');
    }
    const answer = await (mode === 'on' ? lock.turnOn(pin) : mode === 'off' ? lock.turnOff(pin) : lock.changePin(current, pin));
    if (answer === 'ok') change({ isDone: true });
    else ask(step, problemOf(answer));
  }

  return Object.freeze({
    ...shown,
    type: (text: string) => change({ typed: sanitizePinInput(text), problem: null }),
    async submit(): Promise<void> {
      const { step, typed, isSaving } = shown.view();
      if (isSaving) return;
      if (!isValidPin(typed)) return change({ problem: 'invalidFormat' });
      if (step === 'new') {
        chosen = typed;
        return ask('confirm');
      }
      if (step === 'confirm' && typed !== chosen) return ask('new', 'mismatch');
      await save(typed);
    },
  });
}
