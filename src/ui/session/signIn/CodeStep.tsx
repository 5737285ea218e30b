import { ArrowLeft } from 'lucide-react';
import { minutesAndSeconds } from '../../base/countdown.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { OtpInput } from '../../kit/fields/OtpInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { type CodeDesk, type CodeTarget, type CodeView, maskedIdentifier, OTP_LENGTH } from './codeDesk.ts';
import { getsCodeByPhone } from './signInChannel.ts';

export interface CodeStepProps {
  readonly view: CodeView;
  readonly desk: CodeDesk;
  readonly target: CodeTarget;
  readonly onComplete: (code: string) => void;
}

/** The step in which the received code is typed. */
export function CodeStep({ view: { otpDigits, busy, resendSeconds }, desk, target, onComplete }: CodeStepProps) {
  const { t } = useLanguage();
  const label = t('auth.enterOtpLabel', { length: OTP_LENGTH });
  const wait = (
    <span>
      {t('auth.didntReceive')} <b className="num">{minutesAndSeconds(resendSeconds)}</b>
    </span>
  );
  return (
    <>
      <ErrorAlert kind="done">
        {t('auth.otpSentTo')} <b className="num">{maskedIdentifier(target)}</b>
      </ErrorAlert>
      <Field label={label} help={resendSeconds > 0 ? wait : undefined}>
        <OtpInput boxes={otpDigits} onChange={desk.typeCode} onComplete={onComplete} label={label} autoFocus />
      </Field>
      {resendSeconds === 0 && (
        <Button kind="link" className="again" onClick={desk.resendCode}>
          {t('auth.resendOtp')}
        </Button>
      )}
      <Button kind="next" size="big" type="submit" busy={busy} busyText={t('auth.verifying')}>
        {t('auth.verifySignIn')}
      </Button>
      <p className="alt">
        <Button kind="link" onClick={desk.startAgain}>
          <ArrowLeft />
          {t(getsCodeByPhone(target.dialCode) ? 'auth.changeNumber' : 'auth.changeEmail')}
        </Button>
      </p>
    </>
  );
}
