import { useEffect, useState } from 'react';
import type { HandoverState } from '../../../contracts/handover.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { HandoverPanel } from './HandoverPanel.tsx';

export interface SignOutBlockDialogProps {
  /** All open work: bills and items that wait to be uploaded. */
  readonly count: number;
  /** The part of `count` that waits to be uploaded. */
  readonly unsent: number;
  /** Some of the bills lie in another shop of the account. */
  readonly otherBusiness: boolean;
  /** Leads to the open bills. */
  readonly onOpen: () => void;
  readonly onClose: () => void;
  /** Signs out; the bills stay for the next cashier. */
  readonly onLeave: () => void;
}

/** Shown before a sign-out that leaves work behind. Open bills come before items to upload, since no upload finishes them. */
export function SignOutBlockDialog({ count, unsent, otherBusiness, onOpen, onClose, onLeave }: SignOutBlockDialogProps) {
  const { t } = useLanguage();
  const bills = count - unsent;
  if (bills === 0) return <ItemsNotUploaded unsent={unsent} onClose={onClose} />;
  const buttons = (
    <>
      <Button kind="outline" onClick={onClose}>
        {t('common.close')}
      </Button>
      <Button kind="outline" onClick={onLeave}>
        {t('common.logout')}
      </Button>
      <Button kind="next" onClick={onOpen}>
        {t('signOutBlock.open')}
      </Button>
    </>
  );
  return (
    <Dialog open onClose={onClose} title={t('signOutBlock.title')} footer={buttons}>
      <p className="say">
        {t(withOneSuffix('signOutBlock.text', bills), { count: bills })}
        {otherBusiness && (
          <>
            <br />
            {t('signOutBlock.otherBusiness')}
          </>
        )}
      </p>
    </Dialog>
  );
}

function ItemsNotUploaded({ unsent, onClose }: { readonly unsent: number; readonly onClose: () => void }) {
  const { bridge } = useShop();
  const { handleLogout } = useAuth();
  const [state, setState] = useState<HandoverState | null>(null);
  useEffect(() => {
    let shown = true;
    bridge()
      ?.handover.state({ open: 'signOut' })
      .then((opened) => shown && setState(opened))
      .catch(() => undefined); // the panel works without a state
    return () => {
      shown = false;
    };
  }, [bridge]);
  const signOut = () => {
    onClose();
    void handleLogout();
  };
  return <HandoverPanel state={state} unsent={unsent} onDone={signOut} onClose={onClose} onLeave={signOut} />;
}
