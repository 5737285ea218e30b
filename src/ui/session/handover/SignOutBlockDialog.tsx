import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import type { HandoverState } from '../../../contracts/handover.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { Button } from '../../kit/keys/Button.tsx';
import { ConfirmDialog } from '../../kit/over/ConfirmDialog.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { HandoverPanel } from './HandoverPanel.tsx';

export interface SignOutBlockDialogProps {
  /** All that is open: bills and what waits to upload. */
  readonly count: number;
  /** Some of the bills lie in another shop of the account. */
  readonly otherBusiness: boolean;
  /** Leads to the open bills. */
  readonly onOpen: () => void;
  readonly onClose: () => void;
  /** For a cashier who may not clear a bill: it stays for whoever may. */
  readonly onLeave?: (() => void) | undefined;
}

/** Stands in the way of a sign-out that would leave work behind. Open bills come first: uploading doesn't finish them. */
export function SignOutBlockDialog({ count, otherBusiness, onOpen, onClose, onLeave }: SignOutBlockDialogProps) {
  const { t } = useLanguage();
  const { status } = useShop();
  const [unsent] = useState(() => Math.min(count, status.unsentCount())); // as it was counted, though uploads go on
  const bills = count - unsent;
  if (bills === 0) return <ItemsNotUploaded unsent={unsent} onClose={onClose} />;
  return (
    <ConfirmDialog
      open
      title={t('signOutBlock.title')}
      confirm={t('signOutBlock.open')}
      cancel={t('common.close')}
      danger={false}
      onConfirm={onOpen}
      onClose={onClose}
    >
      {t(withOneSuffix('signOutBlock.text', bills), { count: bills })}
      {onLeave && (
        <Button kind="text" onClick={onLeave}>
          {t('common.logout')}
        </Button>
      )}
      {otherBusiness && (
        <>
          <br />
          {t('signOutBlock.otherBusiness')}
        </>
      )}
    </ConfirmDialog>
  );
}

function ItemsNotUploaded({ unsent, onClose }: { readonly unsent: number; readonly onClose: () => void }) {
  const { bridge, status } = useShop();
  const { handleLogout } = useAuth();
  const [state, setState] = useState<HandoverState | null>(null);
  const left = useSyncExternalStore(status.subscribe, status.unsentCount);
  const goOn = useEffectEvent(() => signOut());
  useEffect(() => {
    if (left === 0) {
      goOn(); // all of it has uploaded by itself
      return undefined;
    }
    let shown = true;
    bridge()
      ?.handover.state({ open: 'signOut' })
      .then((opened) => shown && setState(opened))
      .catch(() => undefined); // the panel does without
    return () => {
      shown = false;
    };
  }, [bridge, left]);
  const signOut = () => {
    onClose();
    void handleLogout();
  };
  return <HandoverPanel state={state} unsent={unsent} onDone={signOut} onClose={onClose} />;
}
