import type { ReactNode } from 'react';
import { digitsOf } from '../../../rules/values.ts';
import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useDates, useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { KeyValueList } from '../../kit/data/KeyValueList.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { ChangeContactDialog } from './ChangeContactDialog.tsx';
import type { ContactKind } from './newContact.ts';
import { createProfileDesk } from './profileDesk.ts';
import './account.css';

const NOTHING = '-';

/** Who is signed in, and how they can be reached. */
export default function PersonalInfo({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const { formatDateTime } = useDates();
  const { calls, settings } = useShop();
  const [desk, { account, isLoading, problem, changing }] = useDesk(() => createProfileDesk(calls.account));
  useOutcomeToast(desk);
  const changeable = (kind: ContactKind, value: string): ReactNode => (
    <span className="changeable">
      <span className="num">{value || NOTHING}</span>
      <Button
        kind="outline"
        size="row"
        aria-label={t(kind === 'email' ? 'settings.changeEmail' : 'settings.changeMobileNumber')}
        onClick={() => desk.begin(kind)}
      >
        {t('settings.change')}
      </Button>
    </span>
  );
  const time = (value: string) => (value === '' ? NOTHING : <span className="num">{formatDateTime(value)}</span>);

  return (
    <SettingsLayout
      activeScreen={ScreenId.SETTINGS_PROFILE}
      title={t('settings.personalInformation')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <div className="own-account">
        {problem && (
          <ErrorAlert>
            {say(problem)}{' '}
            <Button kind="link" onClick={() => void desk.load()}>
              {t('dashboard.retry')}
            </Button>
          </ErrorAlert>
        )}
        {(account || isLoading) && (
          <Sheet>
            {account ? (
              <KeyValueList
                facts={[
                  { label: t('settings.displayName'), value: <b dir="auto">{account.name || NOTHING}</b> },
                  { label: t('settings.mobileNumber'), value: changeable('mobile', account.mobile) },
                  { label: t('columns.email'), value: changeable('email', account.email) },
                  { label: t('settings.createdDate'), value: time(account.createdDate) },
                  { label: t('columns.modifiedDate'), value: time(account.modifiedDate) },
                ]}
              />
            ) : (
              <DetailSkeleton rows={5} showHeader={false} />
            )}
          </Sheet>
        )}
      </div>
      {changing && account && (
        <ChangeContactDialog
          kind={changing}
          present={changing === 'email' ? account.email : account.mobile}
          dialCode={digitsOf(account.dialCode) || settings.getCountryPhoneCode()}
          onClose={desk.giveUp}
          onDone={() => void desk.finish(changing)}
        />
      )}
    </SettingsLayout>
  );
}
