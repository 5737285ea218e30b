import { Phone } from 'lucide-react';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { CallBackStatus } from '../../base/api/support.ts';
import { useDates, useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { useProfile } from '../../base/useProfile.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { SkeletonBlock } from '../../kit/skeletons/SkeletonBlock.tsx';
import { supportText } from '../../locales/features/support.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { CallBackForm } from './CallBackForm.tsx';
import { createCallBackDesk, mayAskAnew } from './callBackDesk.ts';
import { HelpRow } from './HelpRow.tsx';

export function CallBackRow() {
  const { t } = useLanguage();
  const { say } = useDesktopText();
  const { formatDateTime } = useDates();
  const { calls, status, log } = useShop();
  const mayAsk = useAuth().hasPermission('ACCESS_BACK_OFFICE');
  const [desk, view] = useDesk(() =>
    createCallBackDesk({ getCallBack: calls.support.getCallBack, mayAsk, isOnline: status.isOnline, log }),
  );
  const { shows, isFormOpen, notice } = view;
  const profile = useProfile();
  const said = useRef<HTMLDivElement>(null);
  const opener = useRef<HTMLButtonElement>(null);
  const wasOpen = useRef(false);
  useLayoutEffect(() => {
    if (wasOpen.current && !isFormOpen) (opener.current ?? said.current)?.focus();
    wasOpen.current = isFormOpen;
  }, [isFormOpen]);

  const callBackStatusText = (status: CallBackStatus): string => {
    if (status.kind === 'none') return supportText(t, 'callBackText');
    if (status.kind === 'new') return supportText(t, 'requestSent', { bestTime: supportText(t, `time.${status.bestTime}`) });
    return supportText(t, status.kind, { date: formatDateTime(status.at) });
  };
  const loadAgain = () => {
    said.current?.focus(); // the pressed button disappears
    void desk.load();
  };
  const told = (): ReactNode => {
    if (!mayAsk) return <p>{supportText(t, 'callBackAskOwner')}</p>;
    if (shows === 'loading') return <SkeletonBlock width="60%" />;
    if (shows === 'notSetUp') return <p>{supportText(t, 'notSetUp')}</p>;
    if (typeof shows === 'object') return <p>{callBackStatusText(shows)}</p>;
    return (
      <p>
        {supportText(t, 'loadFailed')} {shows === 'offline' && say('desktop.needsInternet')}{' '}
        <Button kind="link" onClick={loadAgain}>
          {supportText(t, 'retry')}
        </Button>
      </p>
    );
  };
  return (
    <>
      <HelpRow
        icon={<Phone />}
        title={supportText(t, 'callBackTitle')}
        said={said}
        end={
          mayAsk &&
          !isFormOpen &&
          mayAskAnew(view) && (
            <Button kind="outline" size="form" ref={opener} onClick={desk.openForm}>
              {supportText(t, 'callBackButton')}
            </Button>
          )
        }
      >
        {told()}
        {notice && <ErrorAlert kind="info">{supportText(t, notice)}</ErrorAlert>}
      </HelpRow>
      {isFormOpen && (
        <CallBackForm
          name={profile?.userName ?? ''}
          phone={profile?.mobile ?? ''}
          onSent={desk.sent}
          onRefused={desk.refused}
          onCancel={desk.closeForm}
        />
      )}
    </>
  );
}
