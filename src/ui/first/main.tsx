// The page that opens with the till until the sales screen stands: somebody signs in and sees the shop's name and what waits to upload.

import { type FormEvent, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import type { DesktopBridge } from '../../contracts/desktopBridge.ts';
import { isRecord, recordsOf } from '../../rules/values.ts';
import { LanguageProvider, useLanguage } from '../locales/LanguageProvider.tsx';
import { createLanguage } from '../locales/language.ts';
import { LANGUAGES } from '../locales/languages.ts';
import { createLoaders } from '../locales/loaders.ts';
import { createTranslations } from '../locales/translate.ts';

declare global {
  interface Window {
    readonly zelmarDesktop: DesktopBridge;
  }
}

const { zelmarDesktop: till, localStorage } = window;
const SHOP = 'first.shop';
const DEVICE = 'channelDeviceId'; // the cloud ends a sign-in when another device takes it over

function deviceId(): string {
  const id = localStorage.getItem(DEVICE) ?? crypto.randomUUID();
  localStorage.setItem(DEVICE, id);
  return id;
}

/** The shop's name, or why nobody was signed in. */
async function signIn(email: string, password: string): Promise<{ shop: string } | { refusal: string }> {
  const data = { email, password, channelDeviceId: deviceId(), fcmToken: '' };
  const reply = await till.request({ method: 'POST', url: '/v1/account/logonE', data });
  if (!reply.ok) return { refusal: reply.error.message };
  const answer = isRecord(reply.data) ? reply.data : {};
  const [business] = isRecord(answer.detail) ? recordsOf(answer.detail.listBusiness) : [];
  if (!business) return { refusal: String(answer.message ?? 'Please try again.') };
  const shop = String(business.businessName);
  localStorage.setItem(SHOP, shop);
  return { shop };
}

function SignIn({ onShop }: { readonly onShop: (shop: string) => void }) {
  const { t, lang, setLang } = useLanguage();
  const [refusal, setRefusal] = useState('');
  const [busy, setBusy] = useState(false);

  async function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const fields = new FormData(event.currentTarget);
    setBusy(true);
    const outcome = await signIn(String(fields.get('email')), String(fields.get('password'))).catch((error: unknown) => ({
      refusal: String(error),
    }));
    setBusy(false);
    if ('shop' in outcome) onShop(outcome.shop);
    else setRefusal(outcome.refusal);
  }

  return (
    <form onSubmit={submit}>
      <h1>{t('auth.welcome')}</h1>
      <label>
        {t('auth.emailAddress')}
        <input name="email" type="email" autoComplete="off" required />
      </label>
      <label>
        {t('auth.password')}
        <input name="password" type="password" autoComplete="off" required />
      </label>
      <p role="alert">{refusal}</p>
      <button type="submit" disabled={busy}>
        {t('auth.signIn')}
      </button>
      <select aria-label={t('settings.language')} value={lang} onChange={(event) => setLang(event.target.value)}>
        {LANGUAGES.map(({ code, native }) => (
          <option key={code} value={code}>
            {native}
          </option>
        ))}
      </select>
    </form>
  );
}

function Shop({ name }: { readonly name: string }) {
  const [waiting, setWaiting] = useState(till.unsentCount());
  useEffect(() => till.onSync(({ unsent }) => setWaiting(unsent)), []);
  return (
    <>
      <h1>{name}</h1>
      <dl>
        <dt>Waiting to upload</dt>
        <dd>{waiting}</dd>
      </dl>
    </>
  );
}

function FirstPage() {
  const [shop, setShop] = useState<string | null>(null); // null until the till has told who is signed in; empty: nobody
  useEffect(() => {
    till.info().then(({ signedIn }) => setShop(signedIn ? (localStorage.getItem(SHOP) ?? '') : ''));
  }, []);
  if (shop === null) return null;
  return (
    <>
      <p className="program">Zelmar</p>
      {shop === '' ? <SignIn onShop={setShop} /> : <Shop name={shop} />}
    </>
  );
}

const translations = createTranslations({ loaders: createLoaders(), taxMode: () => 'GST' });
const language = createLanguage({ translations, storage: localStorage });

createRoot(document.getElementById('slip')!).render(
  <LanguageProvider language={language}>
    <FirstPage />
  </LanguageProvider>,
);
