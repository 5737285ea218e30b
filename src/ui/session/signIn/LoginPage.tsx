import { useState } from 'react';
import { AppsLoginLine } from '../../base/apps/AppsLoginLine.tsx';
import { LanguageSelect } from '../../base/language/LanguageSelect.tsx';
import { useCountries } from '../../base/phone/useCountries.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import { DEFAULT_PHONE_CODE } from '../../base/settings/businessSettings.ts';
import { versionLabel } from '../../base/versionLabel.ts';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { LANGUAGES } from '../../locales/languages.ts';
import { EntryPage } from '../entry/EntryPage.tsx';
import { CodeForm } from './CodeForm.tsx';
import { PasswordForm } from './PasswordForm.tsx';
import './signIn.css';

export interface LoginPageProps {
  readonly onLoginSuccess: () => void;
}

const SPOKEN = LANGUAGES.map(({ code, name, native }) => ({ code, name, nativeName: native }));

export function LoginPage({ onLoginSuccess }: LoginPageProps) {
  const { t, lang, setLang } = useLanguage();
  const { build } = useShop();
  const [way, setWay] = useState<'password' | 'code'>('password');
  const countries = useCountries();
  const [dialCode, setDialCode] = useState(DEFAULT_PHONE_CODE);
  const [email, setEmail] = useState('');
  const [mobile, setMobile] = useState('');
  const identity = { countries, dialCode, setDialCode, email, setEmail, mobile, setMobile };

  return (
    <EntryPage>
      <div className="lang">
        <LanguageSelect label={t('settings.language')} languages={SPOKEN} current={lang} onChange={setLang} />
      </div>
      <h2>{t('auth.welcomeBack')}</h2>
      <p className="muted">{t('auth.signInSubtitle')}</p>
      <SegmentedChoice
        label={t('auth.signInSubtitle')}
        tall
        wide
        value={way}
        onChange={setWay}
        options={[
          { value: 'password', text: t('auth.password') },
          { value: 'code', text: 'OTP' },
        ]}
      />
      {way === 'password' ? (
        <PasswordForm identity={identity} onSignedIn={onLoginSuccess} />
      ) : (
        <CodeForm identity={identity} onSignedIn={onLoginSuccess} onPassword={() => setWay('password')} />
      )}
      <AppsLoginLine />
      <footer className="muted s">{t('auth.versionText').replace('v2.0', versionLabel(lang, build.version))}</footer>
    </EntryPage>
  );
}
