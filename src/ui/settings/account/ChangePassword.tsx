import { type FormEvent, useEffect, useRef } from 'react';
import { useOutcomeToast } from '../../base/outcome/useOutcomeToast.tsx';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { PasswordInput } from '../../kit/fields/PasswordInput.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { createPasswordDesk } from './passwordDesk.ts';
import './account.css';

const FIELDS = [
  { field: 'currentPassword', label: 'settings.currentPassword', placeholder: 'settings.enterCurrentPassword' },
  { field: 'newPassword', label: 'settings.newPassword', placeholder: 'settings.enterNewPassword' },
  { field: 'confirmPassword', label: 'settings.confirmNewPassword', placeholder: 'settings.reenterNewPassword' },
] as const;

/** Changes the user's own password. It asks for the present one, because a till may be left unattended. */
export default function ChangePassword({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const { account } = useShop().calls;
  const [desk, { typed, busy, reasons, problem }] = useDesk(() => createPasswordDesk(account));
  useOutcomeToast(desk);
  const say = useSaid();
  const form = useRef<HTMLFormElement>(null);
  useEffect(() => {
    if (Object.keys(reasons).length > 0) form.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
  }, [reasons]);
  const submit = (event: FormEvent) => {
    event.preventDefault();
    void desk.save();
  };
  return (
    <SettingsLayout
      activeScreen={ScreenId.CHANGE_PASSWORD}
      title={t('settings.changePassword')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Sheet>
        <form ref={form} className="own-password" noValidate onSubmit={submit}>
          {problem && <ErrorAlert>{say(problem)}</ErrorAlert>}
          {FIELDS.map(({ field, label, placeholder }) => (
            <Field key={field} must label={t(label)} error={reasons[field] && say(reasons[field])} help="">
              <PasswordInput
                showLabel={t('shift.show')}
                autoComplete={field === 'currentPassword' ? 'current-password' : 'new-password'}
                placeholder={t(placeholder)}
                value={typed[field]}
                onChange={(text) => desk.type({ [field]: text })}
              />
            </Field>
          ))}
          <Button type="submit" kind="next" busy={busy} busyText={t('settings.changing')}>
            {t('settings.changePassword')}
          </Button>
        </form>
      </Sheet>
    </SettingsLayout>
  );
}
