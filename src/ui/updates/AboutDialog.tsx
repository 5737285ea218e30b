import { Check } from 'lucide-react';
import { useEffect, useRef } from 'react';
import type { UpdateBridge } from '../../contracts/desktopBridge.ts';
import { profileLabel } from '../base/print/printClient.ts';
import { useShop } from '../base/ShopProvider.tsx';
import { useDesk } from '../base/useDesk.tsx';
import { useDesktopText } from '../base/useDesktopText.tsx';
import { Button } from '../kit/buttons/Button.tsx';
import { Dialog } from '../kit/over/Dialog.tsx';
import { type AboutDialogStart, createAboutDesk } from './aboutDesk.ts';
import { downloadUpdateNow } from './updateDesk.ts';
import './updates.css';

export interface AboutDialogProps {
  readonly updates: UpdateBridge;
  readonly start: AboutDialogStart;
  readonly onClose: () => void;
}

export function AboutDialog({ updates, start, onClose }: AboutDialogProps) {
  const { events, log } = useShop();
  const { say } = useDesktopText();
  const close = useRef<HTMLButtonElement>(null);
  const [desk, { about, isChecking, said, isDone }] = useDesk(() => createAboutDesk({ updates, events, log }, start));
  useEffect(() => {
    if (isDone) onClose();
  }, [isDone, onClose]);

  const version = about ? (about.version ?? '-') : '…';
  const isLatest = said?.textKey === 'desktop.upToDate';
  return (
    <Dialog
      open
      onClose={onClose}
      width="small"
      title={say('desktop.aboutTitle')}
      initialFocus={close}
      footer={
        <>
          <Button kind="outline" ref={close} onClick={onClose}>
            {say('desktop.close')}
          </Button>
          <Button kind="outline" onClick={desk.whatsNew}>
            {say('desktop.whatsNew')}
          </Button>
          {said?.action && !isChecking ? (
            <Button onClick={() => downloadUpdateNow(updates, log)}>
              {say(said.action === 'restart' ? 'desktop.updateRestart' : 'desktop.updateDownload')}
            </Button>
          ) : (
            <Button busy={isChecking} onClick={desk.check}>
              {say('desktop.checkForUpdates')}
            </Button>
          )}
        </>
      }
    >
      <div className="aboutProgram">
        <i aria-hidden="true">ZM</i>
        <b>{say('desktop.aboutVersion', { version })}</b>
        <p className="muted">{about && say('desktop.aboutProfile', { profile: profileLabel(about.profile) })}</p>
        <p className="said" role="status" data-good={isLatest || undefined}>
          {isLatest && <Check />}
          {isChecking ? say('desktop.checking') : said && say(said.textKey, said.values)}
        </p>
      </div>
    </Dialog>
  );
}
