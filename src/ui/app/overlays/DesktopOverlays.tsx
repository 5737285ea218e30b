// Everything that is shown above the screens while somebody is signed in, and the background tasks beside them.

import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { sessionEndedOf } from '../../base/status/syncStatusStore.ts';
import { useSyncStatus } from '../../base/useSyncStatus.tsx';
import { useCart } from '../../shop/billing/cart/CartProvider.tsx';
import { useEarlySuccessDesign } from '../../shop/billing/success/successDesigns.tsx';
import { needsOpenShift } from '../../shop/shifts/shiftGuard.ts';
import { UpdateBanner } from '../../updates/UpdateBanner.tsx';
import { WhatsNew } from '../../updates/WhatsNew.tsx';
import { watchTyping } from '../browser/typing.ts';
import { watchCatalogChanges } from './catalogChanges.ts';
import { NeedsInternetCard, type NeedsInternetCardProps } from './NeedsInternetCard.tsx';
import { NotUploadedStrip } from './NotUploadedStrip.tsx';
import { SessionEndedDialog } from './SessionEndedDialog.tsx';
import './overlays.css';

export interface DesktopOverlaysProps extends NeedsInternetCardProps {
  readonly onSignInAgain: () => Promise<void>;
}

export function DesktopOverlays({ onSignInAgain, ...card }: DesktopOverlaysProps) {
  useFreshLists();
  useEarlySuccessDesign();
  const ended = sessionEndedOf(useSyncStatus());
  const [putOff, setPutOff] = useState<string | null>(null); // how the sign-in has ended, once the user has closed the dialog about it
  const [isAsked, setAsked] = useState(false);
  // While a bill is open, the dialog stays closed, because products scanned over it would be missing on the bill; the strip says enough
  // until then. A refund always has a bill.
  const hasBill = useCart().items.length > 0 || card.screen === ScreenId.REFUND;
  const isAtBill = hasBill && needsOpenShift(card.screen);
  useEffect(() => {
    if (ended === null) setPutOff(null);
  }, [ended]);

  return (
    <>
      <NotUploadedStrip screen={card.screen} onSignInAgain={() => setAsked(true)} />
      <SessionEndedDialog
        comes={ended !== null && ended !== putOff && !isAtBill}
        isAsked={ended !== null && isAsked}
        onLater={() => {
          setPutOff(ended);
          setAsked(false);
        }}
        onSignInAgain={async () => {
          await onSignInAgain();
          setPutOff(ended);
          setAsked(false);
        }}
      />
      <NeedsInternetCard {...card} />
      <UpdateBanner />
      <WhatsNew isSelling={needsOpenShift(card.screen) || card.screen === ScreenId.PAYMENT_SUCCESS} />
    </>
  );
}

/** Lists read themselves again after the catalog has changed. */
function useFreshLists(): void {
  const { status, clock, timers, calls, loadTaxWord } = useShop();
  const { bumpCatalogVersion } = calls.catalog;
  useEffect(() => {
    const { typedAt, stop } = watchTyping(window);
    const refresh = () => void window.dispatchEvent(new Event('focus'));
    const mark = () => {
      bumpCatalogVersion();
      void loadTaxWord(true); // right after a sign-in this computer has no taxes yet
    };
    void loadTaxWord(); // known before the first receipt is drawn
    const unwatch = watchCatalogChanges({ status, clock, timers, typedAt, mark, refresh });
    return () => {
      unwatch();
      stop();
    };
  }, [status, clock, timers, bumpCatalogVersion, loadTaxWord]);
}
