import { useRef, useState } from 'react';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { useSyncStatus } from '../../base/useSyncStatus.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';

export interface SessionEndedDialogProps {
  readonly open: boolean;
  readonly onLater: () => void;
  readonly onSignInAgain: () => Promise<void>;
}

/** The server has ended the sign-in. Selling goes on; what is sold waits here until somebody signs in. */
export function SessionEndedDialog({ open, onLater, onSignInAgain }: SessionEndedDialogProps) {
  const { say } = useDesktopText();
  const { unsent } = useSyncStatus();
  const [isBusy, setBusy] = useState(false);
  const later = useRef<HTMLButtonElement>(null); // it opens over "New Order", and the Enter that was meant for that must not end the sale

  async function signIn(): Promise<void> {
    setBusy(true);
    await onSignInAgain();
    setBusy(false);
  }

  const buttons = (
    <>
      <Button kind="outline" ref={later} disabled={isBusy} onClick={onLater}>
        {say('desktop.later')}
      </Button>
      <Button kind="next" busy={isBusy} onClick={() => void signIn()}>
        {say('desktop.signInAgain')}
      </Button>
    </>
  );
  return (
    <Dialog
      open={open}
      onClose={onLater}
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
