import type { FormEvent } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { ProgressLine } from '../../kit/says/ProgressLine.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { useDeadWhile } from '../entry/useDeadWhile.tsx';
import { HandoverPanel } from '../handover/HandoverPanel.tsx';
import { CodeStep } from './CodeStep.tsx';
import { type CodeTarget, createCodeDesk } from './codeDesk.ts';
import { FormProblem } from './FormProblem.tsx';
import { IdentityStep } from './IdentityStep.tsx';
import type { SignInFormProps } from './PasswordForm.tsx';
import { ShopStep } from './ShopStep.tsx';
import { getsCodeByPhone } from './signInChannel.ts';

export interface CodeFormProps extends SignInFormProps {
  readonly onPassword: () => void;
}

const STEPS = ['identity', 'code', 'shop'] as const;

export function CodeForm({ identity, onSignedIn, onPassword }: CodeFormProps) {
  const { t, lang } = useLanguage();
  const { store, calls, timers } = useShop();
  const auth = useAuth();
  const [desk, view] = useDesk(() => createCodeDesk({ auth, store, timers, account: calls.account }));
  const { otpStep, busy, problem, handover, otpDigits } = view;
  const { dialCode, mobile, email } = identity;
  const target: CodeTarget = { dialCode, identifier: getsCodeByPhone(dialCode) ? mobile : email };

  const finish = async (signingIn: Promise<boolean>) => {
    if (await signingIn) onSignedIn();
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (otpStep === 'identity') void desk.sendCode(target);
    else void finish(otpStep === 'code' ? desk.verify(otpDigits.join('')) : desk.createShop());
  };
  const steps = [t('auth.enterDetails'), t('auth.verifyOtp'), t('auth.businessDetails')];

  return (
    <form noValidate onSubmit={submit} ref={useDeadWhile(busy)}>
      <ProgressLine steps={otpStep === 'shop' ? steps : steps.slice(0, 2)} current={STEPS.indexOf(otpStep)} />
      <FormProblem problem={problem} />
      {otpStep === 'identity' && (
        <IdentityStep identity={identity} view={view} onType={desk.forgetProblem} onPassword={onPassword} />
      )}
      {otpStep === 'code' && (
        <CodeStep view={view} desk={desk} target={target} onComplete={(code) => finish(desk.verify(code))} />
      )}
      {otpStep === 'shop' && <ShopStep view={view} desk={desk} identity={identity} />}
      {handover && (
        <HandoverPanel
          state={handover}
          unsent={handover.counts.total}
          onDone={(reply) => finish(desk.goOn(reply, lang))}
          onClose={desk.closeHandover}
        />
      )}
    </form>
  );
}
