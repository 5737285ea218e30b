import { ArrowRight } from 'lucide-react';
import { type FormEvent, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { PhoneInput } from '../../kit/choices/PhoneInput.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { PasswordInput } from '../../kit/fields/PasswordInput.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { useDeadWhile } from '../entry/useDeadWhile.tsx';
import { HandoverPanel } from '../handover/HandoverPanel.tsx';
import { FormProblem } from './FormProblem.tsx';
import { createPasswordDesk } from './passwordDesk.ts';
import { type Identity, usePhoneChoice } from './usePhoneChoice.tsx';

export interface SignInFormProps {
  /** Keeps the typed values when the user changes to the other way to sign in. */
  readonly identity: Identity;
  readonly onSignedIn: () => void;
}

export function PasswordForm({ identity, onSignedIn }: SignInFormProps) {
  const { t, lang } = useLanguage();
  const { store } = useShop();
  const auth = useAuth();
  const phone = usePhoneChoice(identity);
  const [byMobile, setByMobile] = useState(false);
  const [password, setPassword] = useState('');
  const [desk, { busy, problem, handover }] = useDesk(() => createPasswordDesk({ auth, store }));
  const { dialCode, email, mobile, setEmail } = identity;
  const finish = (isSignedIn: boolean) => isSignedIn && onSignedIn();
  const isWrong = (field: string) => problem?.fields.includes(field);
  const typed = (take: (text: string) => void) => (text: string) => {
    desk.forgetProblem();
    take(text);
  };
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    finish(await desk.signIn(byMobile ? { dialCode, mobile } : { email }, password));
  };
  const change = () => {
    desk.forgetProblem();
    setByMobile(!byMobile);
  };

  return (
    <form noValidate onSubmit={submit} ref={useDeadWhile(busy)}>
      <FormProblem problem={problem} />
      {byMobile ? (
        <Field key="mobile" label={t('auth.mobileNumber')} error={isWrong('mobile')}>
          <PhoneInput
            {...phone}
            size="till"
            value={mobile}
            onChange={typed(identity.setMobile)}
            placeholder={t('auth.enterMobilePlaceholder')}
            autoFocus
          />
        </Field>
      ) : (
        <Field key="email" label={t('auth.emailAddress')} error={isWrong('email')}>
          <TextInput
            type="email"
            size="till"
            autoComplete="username"
            value={email}
            onChange={typed(setEmail)}
            placeholder={t('auth.emailPlaceholder')}
            autoFocus
          />
        </Field>
      )}
      <Field label={t('auth.password')} error={isWrong('password')}>
        <PasswordInput
          size="till"
          showLabel={t('shift.show')}
          value={password}
          onChange={typed(setPassword)}
          placeholder={t('auth.enterPasswordPlaceholder')}
        />
      </Field>
      <Button kind="next" size="big" type="submit" busy={busy} busyText={t('auth.signingIn')}>
        {t('auth.signIn')}
        <ArrowRight />
      </Button>
      <p className="alt">
        {t('auth.signInWith')}{' '}
        <Button kind="link" onClick={change}>
          {t(byMobile ? 'auth.emailLink' : 'auth.mobileNumber')}
        </Button>{' '}
        {t('auth.instead')}
      </p>
      {handover && (
        <HandoverPanel
          state={handover}
          unsent={handover.counts.total}
          onDone={async (reply) => finish(await desk.goOn(reply, lang))}
          onClose={desk.closeHandover}
        />
      )}
    </form>
  );
}
