import { LoaderCircle, Lock } from 'lucide-react';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { normalizePin, PIN_LENGTH } from '../../../rules/session/pin.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { useIsOnline } from '../../base/useIsOnline.tsx';
import { burstOf, isCode } from '../../kit/base/burst.ts';
import { classNames } from '../../kit/base/classNames.ts';
import { Layers } from '../../kit/base/layers.tsx';
import { giveStrayCode } from '../../kit/base/strayCode.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Keypad } from '../../kit/fields/Keypad.tsx';
import { ConfirmDialog } from '../../kit/over/ConfirmDialog.tsx';
import { withOneSuffix } from '../../locales/fillText.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { KeyGate } from './browser/keyGate.ts';
import { LockStage, type PinLockDesk, type PinLockView } from './pinLock.ts';
import { createPinPad, type PinPadView } from './pinPad.ts';
import { storeInitials } from './storeInitials.ts';
import '../entry/entry.css';
import './lock.css';

export interface PinLockOverlayProps {
  readonly desk: PinLockDesk;
  readonly view: PinLockView;
  readonly gate: KeyGate;
  readonly storeName: string;
  readonly onSignOut: () => Promise<void>;
}

type Question = 'forgot' | 'signOut';

export function PinLockOverlay({ desk, view: { stage, userName }, gate, storeName, onSignOut }: PinLockOverlayProps) {
  const { t } = useLanguage();
  const { say } = useDesktopText();
  const isOnline = useIsOnline();
  const { clock, timers } = useShop();
  const [pad, view] = useDesk(() => createPinPad({ ...desk, clock, timers }));
  const [asked, setAsked] = useState<Question | null>(null);
  const [leaving, setLeaving] = useState(false);
  const screen = useRef<HTMLElement>(null);
  const greeting = stage === LockStage.Welcome;
  const asks = stage === LockStage.Locked && !leaving;
  const off = !asks || view.checking || view.lockedSeconds > 0;

  useLayoutEffect(() => screen.current?.focus(), []);
  useEffect(() => {
    gate.take((event) => {
      const { key, timeStamp } = event;
      const { typed, isScan } = burstOf(event); // called for every key, because no other listener gets it
      if (greeting && isScan && isCode(typed)) giveStrayCode(typed); // the cashier may already be scanning for a customer
      const isPress = key === ' ' || (key === 'Enter' && !isScan); // the Enter of a scan must not press "sign out"
      const onButton = isPress && document.activeElement instanceof HTMLButtonElement;
      if (event.ctrlKey || event.metaKey || event.altKey || key === 'Tab' || onButton) return;
      event.preventDefault(); // F10 would open the program's menu
      if (asked) return key === 'Escape' ? setAsked(null) : undefined;
      if (!asks) return;
      const digit = normalizePin(key);
      if (/^\d$/.test(digit)) pad.typeDigit(digit, timeStamp);
      else if (key === 'Backspace' || key === 'Delete') pad.deleteDigit();
      else if (key === 'Enter') pad.submitShort();
    });
  }, [gate, pad, asks, asked, greeting]);
  useEffect(() => () => gate.take(null), [gate]);

  const leave = async () => {
    setAsked(null);
    setLeaving(true);
    await onSignOut();
  };

  return (
    <Layers>
      <main className="locked" ref={screen} tabIndex={-1} aria-label={t('pinLock.title')}>
        <header>
          <span className="tilemark">{storeInitials(storeName)}</span>
          <b className="cut" dir="auto">
            {storeName || 'Zelmar POS'}
          </b>
        </header>
        {stage === LockStage.Preparing ? (
          <section>
            <LoaderCircle className="turning" aria-label={t('common.loading')} />
          </section>
        ) : (
          <section>
            <div className="ask">
              <Lock />
              <h1 aria-live="assertive">{greeting ? greetingOf(userName) : t('pinLock.title')}</h1>
              <p>{greeting ? '\u00a0' : t('pinLock.subtitle')}</p>
              <Dots view={view} all={greeting} label={t('pinLock.digitsTyped', { count: view.typed, total: PIN_LENGTH })} />
              <p className="msg" role="alert">
                {refusalOf(view) ?? '\u00a0'}
              </p>
            </div>
            <Keypad
              onKey={(key) => (key === 'back' ? pad.deleteDigit() : pad.typeDigit(key))}
              backLabel={t('pinLock.backspace')}
              disabled={off}
              empty={view.typed === 0}
              tabbable={false}
            />
            <p className="tell">{t('pinLock.keyboardHint')}</p>
          </section>
        )}
        <footer>
          {stage !== LockStage.Preparing && (
            <Button kind="text" disabled={leaving || greeting} onClick={() => setAsked('forgot')}>
              {t('pinLock.forgot')}
            </Button>
          )}
          <Button kind="text" disabled={leaving || greeting} onClick={() => setAsked('signOut')}>
            {t(leaving ? 'pinLock.signingOut' : 'pinLock.signOut')}
          </Button>
        </footer>
      </main>
      <ConfirmDialog
        open={asked !== null}
        title={t(asked === 'forgot' ? 'pinLock.forgot' : 'pinLock.signOutTitle')}
        confirm={t('pinLock.signOutConfirm')}
        cancel={t('pinLock.cancel')}
        danger={false}
        onConfirm={leave}
        onClose={() => setAsked(null)}
      >
        {isOnline
          ? t(asked === 'forgot' ? 'pinLock.forgotMessage' : 'pinLock.signOutMessage')
          : say('desktop.needsInternetSignIn')}
      </ConfirmDialog>
    </Layers>
  );

  function greetingOf(name: string): string {
    return name === '' ? t('pinLock.unlocked') : t('pinLock.welcome', { name });
  }
  function refusalOf({ lockedSeconds, refused }: PinPadView): string | null {
    if (lockedSeconds > 0) return t('pinLock.locked', { seconds: lockedSeconds });
    if (refused === 'invalid') return t('pinLock.invalidFormat');
    return refused && t(withOneSuffix('pinLock.wrong', refused.wrong), { count: refused.wrong });
  }
}

interface DotsProps {
  readonly view: PinPadView;
  readonly all: boolean;
  readonly label: string;
}

/** Gets a new key with each refusal, so that the dots shake every time. */
function Dots({ view: { typed, refusals, refused, lockedSeconds }, all, label }: DotsProps) {
  const bad = refused !== null || lockedSeconds > 0;
  return (
    <div
      key={refusals}
      className={classNames('dots', bad && 'bad', refusals > 0 && bad && 'shaken')}
      role="img"
      aria-label={label}
    >
      {Array.from({ length: PIN_LENGTH }, (_, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a dot is defined by its position alone
        <i key={at} className={all || at < typed ? 'on' : undefined} />
      ))}
    </div>
  );
}
