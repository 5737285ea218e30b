import { ArrowLeft } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { phoneExample } from '../../../rules/dialCodes.ts';
import { minutesAndSeconds } from '../../base/countdown.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { phoneDigits } from '../../kit/choices/phone/phoneNumber.ts';
import { Field } from '../../kit/fields/Field.tsx';
import { OtpInput } from '../../kit/fields/OtpInput.tsx';
import { TextInput } from '../../kit/fields/TextInput.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { type ContactDesk, type ContactView, createContactDesk, OTP_LENGTH, type PresentContact } from './contactDesk.ts';
import { maskedContact } from './newContact.ts';

export interface ChangeContactDialogProps extends PresentContact {
  readonly onClose: () => void;
  readonly onDone: () => void;
}

interface StepProps extends PresentContact {
  readonly desk: ContactDesk;
  readonly view: ContactView;
  /** Why the change has failed, shown below the field. */
  readonly reason: string | null;
}

const LONGEST_EMAIL = 255;
const LONGEST_NUMBER = 20; // digits

/** First the new address or number, then the code that was sent there. */
export function ChangeContactDialog({ onClose, onDone, ...contact }: ChangeContactDialogProps) {
  const { t } = useLanguage();
  const { calls, timers } = useShop();
  const [desk, view] = useDesk(() => createContactDesk({ account: calls.account, timers }, contact));
  const { step, busy, problem, isChanged } = view;
  const done = useRef(onDone);
  useEffect(() => {
    if (isChanged) done.current();
  }, [isChanged]);

  const isEmail = contact.kind === 'email';
  const say = useSaid();
  const reason = problem && say(problem);
  const isInput = step === 'input';
  return (
    <Dialog
      open
      width="small"
      className="change-contact"
      title={t(isEmail ? 'settings.changeEmail' : 'settings.changeMobileNumber')}
      onClose={onClose}
      busy={busy && !isInput}
      onSubmit={() => void (isInput ? desk.askForCode() : desk.verify())}
      footer={
        isInput ? (
          <>
            <Button kind="outline" onClick={onClose}>
              {t('common.cancel')}
            </Button>
            <Button type="submit" kind="next" busy={busy} busyText={t('settings.pleaseWait')}>
              {t('settings.continueBtn')}
            </Button>
          </>
        ) : (
          <>
            <Button kind="outline" disabled={busy} onClick={desk.goBack}>
              <ArrowLeft />
              {t(isEmail ? 'settings.changeEmail' : 'settings.changeNumber')}
            </Button>
            <Button type="submit" kind="next" busy={busy} busyText={t('settings.verifying')}>
              {t('settings.verifyUpdate')}
            </Button>
          </>
        )
      }
    >
      {isInput ? <NewContact {...{ ...contact, desk, view, reason }} /> : <SentCode {...{ ...contact, desk, view, reason }} />}
    </Dialog>
  );
}

function NewContact({ kind, present, dialCode, desk, view, reason }: StepProps) {
  const { t } = useLanguage();
  const field = useRef<HTMLInputElement>(null);
  const isBack = useRef(view.value !== ''); // true when the user returns from the code step; at first the dialog itself sets the focus
  useEffect(() => {
    if (isBack.current) field.current?.focus();
  }, []);
  const isEmail = kind === 'email';
  return (
    <>
      <Field label={t(isEmail ? 'settings.currentEmail' : 'settings.currentMobile')}>
        <TextInput type={isEmail ? 'email' : 'tel'} disabled value={present || '-'} onChange={() => undefined} />
      </Field>
      <Field must label={t(isEmail ? 'settings.newEmailLabel' : 'settings.newMobileLabel')} error={reason} help="">
        {isEmail ? (
          <TextInput
            ref={field}
            type="email"
            maxLength={LONGEST_EMAIL}
            placeholder={t('settings.enterNewEmailPlaceholder')}
            value={view.value}
            onChange={desk.type}
          />
        ) : (
          <TextInput
            ref={field}
            type="tel"
            inputMode="numeric"
            placeholder={phoneExample(dialCode) || t('settings.enterNewMobilePlaceholder')}
            value={view.value}
            onChange={(typed) => desk.type(phoneDigits(typed, dialCode, LONGEST_NUMBER))}
            before={
              <span className="code">
                <span className="num">+{dialCode}</span>
              </span>
            }
          />
        )}
      </Field>
    </>
  );
}

function SentCode({ kind, desk, view: { boxes, busy, resendSeconds }, reason }: StepProps) {
  const { t } = useLanguage();
  const label = t('settings.enterNDigitOtp', { n: OTP_LENGTH });
  return (
    <>
      <ErrorAlert kind="done">
        {t('settings.otpSentTo')} <b className="num">{maskedContact(kind, desk.newContact())}</b>
      </ErrorAlert>
      <Field label={label} error={reason} help="">
        <OtpInput
          boxes={boxes}
          onChange={desk.typeCode}
          onComplete={(code) => void desk.verify(code)}
          label={label}
          disabled={busy}
          autoFocus
        />
      </Field>
      <p className="again">
        {resendSeconds > 0 ? (
          <>
            {t('settings.didntReceive')} <b className="num">{minutesAndSeconds(resendSeconds)}</b>
          </>
        ) : (
          <Button kind="link" disabled={busy} onClick={() => void desk.resendCode()}>
            {t('settings.resendOtp')}
          </Button>
        )}
      </p>
    </>
  );
}
