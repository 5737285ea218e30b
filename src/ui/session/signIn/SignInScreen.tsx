import { type FormEvent, useState } from 'react';
import type { JsonRecord } from '../../../rules/values.ts';
import { Field } from '../../kit/fields/Field.tsx';
import { PasswordInput } from '../../kit/fields/PasswordInput.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { Button } from '../../kit/keys/Button.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';

export interface SignInScreenProps {
  /** With the reply that signed somebody in. */
  readonly onLoginSuccess: (reply: JsonRecord) => void;
}

export function SignInScreen({ onLoginSuccess }: SignInScreenProps) {
  const { t } = useLanguage();
  const { handleLogin } = useAuth();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    await handleLogin(email, password).then(onLoginSuccess, (refusal: unknown) => setError(String(refusal)));
  };
  return (
    <form onSubmit={submit}>
      <Field label={t('auth.emailAddress')}>
        <TextInput type="email" value={email} onChange={setEmail} />
      </Field>
      <Field label={t('auth.password')}>
        <PasswordInput showLabel={t('auth.password')} value={password} onChange={setPassword} />
      </Field>
      {error && <ErrorAlert>{error}</ErrorAlert>}
      <Button kind="next" type="submit">
        {t('auth.signIn')}
      </Button>
    </form>
  );
}
