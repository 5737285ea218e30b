import { ArrowLeft, MessageCircle } from 'lucide-react';
import { useEffect, useMemo } from 'react';
import type { WhatsAppPurchase } from '../../../../rules/shop/online/messageCredits.ts';
import { groupDigits } from '../../../base/numbers/digits.ts';
import { useDates, useMoney, useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../../frame/SettingsLayout.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { SettingsSkeleton } from '../../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { createCreditsDesk, isLow } from './creditsDesk.ts';
import { PacksCard } from './PacksCard.tsx';
import { SendingCard } from './SendingCard.tsx';
import { UsesCard } from './UsesCard.tsx';
import './messages.css';

export interface WhatsAppRechargeProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

/** The till program stops this navigation, and opens the page outside the till. */
const goToBank = (address: string) => location.assign(address);

/** "WhatsApp" in the settings: which messages customers get, and the credits that pay for them. */
export default function WhatsAppRecharge({ onNavigate, onLogout }: WhatsAppRechargeProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { calls, log } = useShop();
  const { digitGroups } = useMoney();
  const [desk, view] = useDesk(() => createCreditsDesk({ whatsApp: calls.whatsApp, path: location.pathname, goToBank, log }));
  useEffect(() => {
    window.addEventListener('focus', desk.comeBack);
    return () => window.removeEventListener('focus', desk.comeBack);
  }, [desk]);
  const { balance, settings, isLoading, problem } = view;
  const isSlow = useAfter(isLoading);
  const toast = useMemo(() => problem && { type: 'error', message: say(problem) }, [problem, say]);

  return (
    <SettingsLayout
      activeScreen={ScreenId.WHATSAPP_RECHARGE}
      title={t('subscription.whatsappMessages')}
      actions={
        <Button kind="outline" size="form" className="back" onClick={() => onNavigate(ScreenId.SETTINGS)}>
          <ArrowLeft />
          {t('common.back')}
        </Button>
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <div className="message-credits">
        <p className="lead">
          <MessageCircle />
          <span>
            <b>{t('subscription.whatsappMessages')}</b> {t('subscription.whatsappDesc')}
          </span>
        </p>
        {isLoading ? (
          isSlow && <SettingsSkeleton />
        ) : (
          <>
            <KeyFigures
              label={t('subscription.messageBalance')}
              figures={[
                {
                  label: t('subscription.messageBalance'),
                  figure: balance === null ? '—' : groupDigits(String(balance), digitGroups()),
                  note: t('subscription.messagesRemainingLabel'),
                  tone: isLow(balance) ? 'waits' : undefined,
                },
              ]}
            />
            {isLow(balance) && <ErrorAlert kind="warning">{t('subscription.lowBalance')}</ErrorAlert>}
            {settings && <SendingCard settings={settings} onChange={(part) => void desk.set(part)} />}
            <PacksCard desk={desk} view={view} />
            <UsesCard />
            {view.purchases.length > 0 && <Purchases purchases={view.purchases} />}
          </>
        )}
      </div>
      <ControlledToast toast={toast} onClose={desk.closeProblem} />
    </SettingsLayout>
  );
}

function Purchases({ purchases }: { readonly purchases: readonly WhatsAppPurchase[] }) {
  const { t } = useLanguage();
  const { formatDate } = useDates();
  const { digitGroups } = useMoney();
  return (
    <Sheet title={t('subscription.rechargeHistory')} flush>
      <ul className="bought">
        {purchases.map(({ id, packTitle, messageCount, date, amountDisplay }) => (
          <li key={id}>
            <div>
              <b>
                <bdi>{packTitle}</bdi> — <bdi>{groupDigits(String(messageCount), digitGroups())}</bdi> {t('subscription.msgs')}
              </b>
              <small>{formatDate(date)}</small>
            </div>
            <bdi dir="ltr">{amountDisplay}</bdi>
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
