import { CloudOff, CloudUpload, Package, ReceiptText, Wallet } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react';
import { HandoverReason, type HandoverState, HandoverStep } from '../../../contracts/handover.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { desktopText } from '../../base/api/apiError.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { sessionEndedOf } from '../../base/status/syncStatusStore.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useIsOnline } from '../../base/useIsOnline.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { handoverText } from '../../locales/features/handover.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { createHandoverDesk, type Outcome } from './handoverDesk.ts';
import { type HandoverWords, handoverWords } from './handoverWords.ts';
import './handover.css';

export interface HandoverPanelProps {
  /** Null until the state has loaded, and when that fails. */
  readonly state: HandoverState | null;
  /** The number of items, used when there is no state. */
  readonly unsent: number;
  /** Called when nothing waits any more, with the reply of the sign-in or sign-out that had to wait. */
  readonly onDone: (reply: RouterReply) => void;
  readonly onClose: () => void;
  /** Leaves the items on this computer, for users who can neither upload nor discard them: somebody who can must be able to sign in. */
  readonly onLeave?: () => void;
}

/** The "Items not uploaded" dialog. */
export function HandoverPanel({ state: given, unsent, onDone, onClose, onLeave }: HandoverPanelProps) {
  const { t, lang } = useLanguage();
  const { bridge, status } = useShop();
  const [desk, { state, confirming, working, note }] = useDesk(() => createHandoverDesk({ bridge, status }, given));
  useEffect(() => desk.take(given), [desk, given]);
  const sync = useSyncExternalStore(status.subscribe, status.getSnapshot);
  const expected = useRef<HTMLButtonElement>(null);
  const hasWorked = useRef(false);
  useEffect(() => {
    if (hasWorked.current && !working) expected.current?.focus(); // it was lost when the button was disabled
    hasWorked.current = working;
  }, [working]);

  const ended = sessionEndedOf(sync) !== null;
  const canUpload = useIsOnline() && !ended;
  const incomplete = state?.step === HandoverStep.UploadIncomplete;
  const isStuck = canUpload && incomplete && state.counts.refused > 0 && !state.canDiscard;
  const words = handoverWords(t, lang, state, unsent);
  const goOn = async (outcome: Promise<Outcome>) => {
    const reply = await outcome;
    if (reply === 'gone') onClose();
    else if (reply) onDone(reply);
  };
  const left = useSyncExternalStore(status.subscribe, status.unsentCount);
  const follow = useEffectEvent(() => goOn(desk.follow(left)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `follow` does nothing while an action runs, so it is called again afterwards
  useEffect(() => void follow(), [left, working]);
  const cancel = () => {
    desk.cancel();
    onClose();
  };
  const openProblems = () => {
    status.syncNow();
    status.openSyncProblems();
    onClose();
  };
  const says = working ? handoverText(t, 'working') : typeof note === 'string' ? note : note && handoverText(t, note.word, note);

  const choice = (
    <div className="ways">
      {canUpload && (
        <Button kind="next" ref={expected} busy={working} onClick={() => goOn(desk.upload())}>
          <CloudUpload />
          {handoverText(t, incomplete ? 'tryAgain' : 'uploadNow')}
        </Button>
      )}
      <div>
        <Button kind="outline" ref={canUpload ? undefined : expected} disabled={working} onClick={cancel}>
          {t('common.cancel')}
        </Button>
        <Button kind="outline" disabled={working} onClick={desk.exportCopy}>
          {handoverText(t, 'export')}
        </Button>
        <Button kind="outline" disabled={working} onClick={openProblems}>
          {incomplete ? words.fix : desktopText(lang, 'desktop.openSyncProblems')}
        </Button>
      </div>
      {state?.canDiscard && (
        <Button kind="text" danger disabled={working} onClick={() => desk.confirm(true)}>
          {handoverText(t, state.reason === HandoverReason.SignOut ? 'discardSignOut' : 'discardContinue')}
        </Button>
      )}
      {isStuck && onLeave && (
        <Button kind="text" disabled={working} onClick={onLeave}>
          {t('common.logout')}
        </Button>
      )}
    </div>
  );
  const question = (
    <>
      {/* This button gets the focus, so that the Enter of a scanner deletes nothing. */}
      <Button kind="outline" ref={expected} disabled={working} onClick={() => desk.confirm(false)}>
        {t('common.cancel')}
      </Button>
      <Button danger disabled={working} onClick={() => goOn(desk.discard())}>
        {handoverText(t, 'discard')}
      </Button>
    </>
  );

  return (
    <Dialog
      open
      onClose={cancel}
      title={handoverText(t, 'title')}
      className="hand"
      busy={working}
      initialFocus={expected}
      footer={confirming ? question : choice}
    >
      <p>{confirming ? words.question : words.message}</p>
      {!confirming && <Waiting {...words} />}
      {says && (
        <p role="status">
          <bdi>{says}</bdi>
        </p>
      )}
      {!confirming && !canUpload && (
        <ErrorAlert kind="warning" icon={<CloudOff />}>
          {ended ? words.ended : desktopText(lang, 'desktop.serverNotReached')}
        </ErrorAlert>
      )}
    </Dialog>
  );
}

const ICONS = { bills: <ReceiptText />, cash: <Wallet />, others: <Package /> };

function Waiting({ lines, by }: Pick<HandoverWords, 'lines' | 'by'>) {
  return (
    lines.length > 0 && (
      <ul className="waits">
        {lines.map(({ of, text }) => (
          <li key={of}>
            {ICONS[of]}
            <span>
              {text}
              {by !== null && (
                <>
                  {' · '}
                  <bdi>{by}</bdi>
                </>
              )}
            </span>
          </li>
        ))}
      </ul>
    )
  );
}
