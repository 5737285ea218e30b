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
  /** By itself, as soon as the hands rest. */
  readonly comes: boolean;
  /** Somebody wants to see it. */
  readonly isAsked: boolean;
  readonly onLater: () => void;
  readonly onSignInAgain: () => Promise<void>;
}

const PRESSES = ['keydown', 'pointerdown'] as const;
const ANSWERS: ReadonlySet<string> = new Set(['Enter', ' ', 'Tab']);

/** The server has ended the sign-in. Selling goes on; what is sold waits here until somebody signs in. */
export function SessionEndedDialog({ comes, isAsked, onLater, onSignInAgain }: SessionEndedDialogProps) {
  const { say } = useDesktopText();
  const { unsent } = useSyncStatus();
  const [isBusy, setBusy] = useState(false);
  const later = useRef<HTMLButtonElement>(null); // has the focus: an Enter that was meant for the next customer signs nobody out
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
