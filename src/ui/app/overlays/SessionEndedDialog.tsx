import { useEffect, useRef, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { useSyncStatus } from '../../base/useSyncStatus.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';
import { createUnasked } from './unasked.ts';

export interface SessionEndedDialogProps {
  /** True when the dialog should open by itself, as soon as the cashier pauses. */
  readonly comes: boolean;
  /** True when the user has asked for the dialog. */
  readonly isAsked: boolean;
  readonly onLater: () => void;
  readonly onSignInAgain: () => Promise<void>;
}

const PRESSES = ['keydown', 'pointerdown'] as const;
const ANSWERS: ReadonlySet<string> = new Set(['Enter', ' ', 'Tab']);

/** Tells that the server has ended the sign-in. Selling goes on, and sales wait on this computer until somebody signs in. */
export function SessionEndedDialog({ comes, isAsked, onLater, onSignInAgain }: SessionEndedDialogProps) {
  const { say } = useDesktopText();
  const { unsent } = useSyncStatus();
  const [isBusy, setBusy] = useState(false);
  const later = useRef<HTMLButtonElement>(null); // gets the focus, so that an Enter meant for the next customer signs nobody out
  const { timers, clock } = useShop();
  const [unasked, { isOpen }] = useDesk(() => createUnasked({ timers, elapsed: clock.elapsed }));
  const waits = comes && !isAsked;
  useEffect(() => {
    unasked.want(waits);
    if (!waits) return;
    const hear = (event: Event) => unasked.noteWork(!(event instanceof KeyboardEvent) || ANSWERS.has(event.key));
    for (const press of PRESSES) addEventListener(press, hear, true);
    return () => {
      for (const press of PRESSES) removeEventListener(press, hear, true);
    };
  }, [unasked, waits]);
  const answer = (act: () => void) => () => (isAsked || unasked.isRead()) && act();

  async function signIn(): Promise<void> {
    setBusy(true);
    await onSignInAgain();
    setBusy(false);
  }

  const buttons = (
    <>
      <Button kind="outline" ref={later} disabled={isBusy} onClick={answer(onLater)}>
        {say('desktop.later')}
      </Button>
      <Button kind="next" busy={isBusy} onClick={answer(() => void signIn())}>
        {say('desktop.signInAgain')}
      </Button>
    </>
  );
  return (
    <Dialog
      open={isAsked || isOpen}
      onClose={answer(onLater)}
      title={say('desktop.sessionEndedTitle')}
      busy={isBusy}
      footer={buttons}
      initialFocus={later}
    >
      <p className="say">{say('desktop.sessionEndedText')}</p>
      {unsent > 0 && (
        <p className="say">
          <b>{say(withOneSuffix('desktop.signInToUpload', unsent), { count: unsent })}</b>
        </p>
      )}
    </Dialog>
  );
}
