import { Check, CreditCard, Hourglass, TriangleAlert, X } from 'lucide-react';
import type { ReactElement, ReactNode } from 'react';
import type { PaymentResult } from '../../../../rules/shop/online/messageCredits.ts';
import { groupDigits, toFixed } from '../../../base/numbers/digits.ts';
import { useMoney, useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { Button } from '../../../kit/buttons/Button.tsx';
import { type Fact, KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { createPaymentResultDesk } from './paymentResultDesk.ts';
import './messages.css';

export interface PaymentResultScreenProps {
  readonly onNavigate: OnNavigate;
  /** `paymentId`, as the bank's page added it to the address. */
  readonly screenData: ScreenData<'subscriptionPaymentResult'>;
}

/** The page on which a user arrives who has paid for message credits. */
export default function PaymentResultScreen({ onNavigate, screenData }: PaymentResultScreenProps) {
  const { t } = useLanguage();
  const { calls, timers, log } = useShop();
  const [desk, { shows, isChecking, problem, result }] = useDesk(() =>
    createPaymentResultDesk({
      paymentId: screenData.paymentId ?? null,
      getPaymentStatus: calls.whatsApp.getPaymentStatus,
      timers,
      log,
    }),
  );
  const toMessages = () => onNavigate(ScreenId.WHATSAPP_RECHARGE);
  const messagesButton = (
    <Button kind="outline" onClick={toMessages}>
      {t('subscription.whatsappMessages')}
    </Button>
  );

  if (shows === 'checking') {
    return (
      <Sight icon={<CreditCard />} isBusy title={t('subscription.verifyingPayment')} words={t('subscription.verifyingWait')} />
    );
  }
  if (shows === 'error') {
    return (
      <Sight
        icon={<TriangleAlert />}
        look="warn"
        title={t('subscription.verificationFailed')}
        words={problem && t(`subscription.${problem}`)}
        buttons={messagesButton}
      />
    );
  }
  if (shows === 'pending') {
    return (
      <Sight
        icon={<Hourglass />}
        isBusy={isChecking}
        title={t('subscription.paymentConfirming')}
        words={t(isChecking ? 'subscription.paymentConfirmingWait' : 'subscription.paymentStillConfirming')}
        buttons={
          <>
            {messagesButton /* shown at once: the bank may take its time, and customers are waiting */}
            {!isChecking && (
              <Button kind="next" onClick={() => void desk.check()}>
                {t('subscription.checkAgain')}
              </Button>
            )}
          </>
        }
      >
        {result?.paymentId && (
          <p>
            {t('subscription.transactionId')} <bdi dir="ltr">#{result.paymentId}</bdi>
          </p>
        )}
      </Sight>
    );
  }
  const isPaid = shows === 'paid';
  return (
    <Sight
      icon={isPaid ? <Check /> : <X />}
      look={isPaid ? 'good' : 'bad'}
      title={t(isPaid ? 'subscription.paymentSuccessful' : 'subscription.paymentFailed')}
      words={t(isPaid ? 'subscription.waMessagesAdded' : 'subscription.paymentNotCompleted')}
      buttons={
        <>
          {messagesButton}
          <Button kind="next" onClick={isPaid ? () => onNavigate(ScreenId.DASHBOARD) : toMessages}>
            {t(isPaid ? 'subscription.goToDashboard' : 'subscription.tryAgain')}
          </Button>
        </>
      }
    >
      {result && <Facts result={result} isPaid={isPaid} />}
    </Sight>
  );
}

interface SightProps {
  readonly icon: ReactElement;
  readonly look?: 'good' | 'bad' | 'warn';
  readonly isBusy?: boolean;
  readonly title: string;
  readonly words: string | null;
  readonly buttons?: ReactNode;
  readonly children?: ReactNode;
}

function Sight({ icon, look, isBusy, title, words, buttons, children }: SightProps) {
  return (
    <main className="payment-result">
      <div role="status">
        <i className={classNames(look, isBusy && 'busy')}>{icon}</i>
        <h1>{title}</h1>
        <p>{words}</p>
      </div>
      {children}
      {buttons && <footer>{buttons}</footer>}
    </main>
  );
}

function Facts({ result, isPaid }: { readonly result: PaymentResult; readonly isPaid: boolean }) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { paymentId, statusText, amount } = result;
  const status = statusText ?? t(isPaid ? 'subscription.successStatus' : 'subscription.failedStatus');
  const facts: readonly (Fact | null)[] = [
    paymentId === null ? null : { label: t('subscription.transactionId'), value: <bdi dir="ltr">#{paymentId}</bdi> },
    { label: t('columns.status'), value: status },
    amount > 0
      ? { label: t('subscription.amount'), value: <bdi dir="ltr">{rupeeText(formatMoneyGrouped(amount), amount)}</bdi> }
      : null,
  ];
  return <KeyValueList facts={facts.filter((fact) => fact !== null)} />;
}

/** Credits are sold in rupees, also to a shop with another currency. */
const rupeeText = (written: string, amount: number): string =>
  /^(?:₹|INR)/.test(written) ? written : `₹${groupDigits(toFixed(amount, 2), 'lakhs')}`;
