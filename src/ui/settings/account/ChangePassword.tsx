import { type FormEvent, useMemo } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import type { Said } from '../../base/said.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { SettingsLayout } from '../../frame/SettingsLayout.tsx';
import { Field } from '../../kit/fields/Field.tsx';
import { PasswordInput } from '../../kit/fields/PasswordInput.tsx';
import { Button } from '../../kit/keys/Button.tsx';
import { ControlledToast } from '../../kit/over/ControlledToast.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { createPasswordDesk } from './passwordDesk.ts';
import './account.css';

export interface ChangePasswordProps {
  readonly onNavigate: (screen: string) => void;
  readonly onLogout: () => void;
}

const FIELDS = [
  { field: 'currentPassword', label: 'settings.currentPassword', placeholder: 'settings.enterCurrentPassword' },
  { field: 'newPassword', label: 'settings.newPassword', placeholder: 'settings.enterNewPassword' },
  { field: 'confirmPassword', label: 'settings.confirmNewPassword', placeholder: 'settings.reenterNewPassword' },
] as const;

/** One's own password; the present one is asked for, since a till may stand open. */
export default function ChangePassword({ onNavigate, onLogout }: ChangePasswordProps) {
  const { t } = useLanguage();
  const { account } = useShop().calls;
  const [desk, { typed, busy, reasons, problem, isChanged }] = useDesk(() => createPasswordDesk(account));
  const say = (said: Said | null | undefined) => said && (typeof said === 'string' ? t(said) : said.words);
  const toast = useMemo(
    () => (isChanged ? { type: 'success' as const, message: t('settings.passwordChanged') } : null),
    [isChanged, t],
  );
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
        <form className="own-password" noValidate onSubmit={submit}>
          {problem && <ErrorAlert>{say(problem)}</ErrorAlert>}
          {FIELDS.map(({ field, label, placeholder }) => (
            <Field key={field} must label={t(label)} error={say(reasons[field])} help="">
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
      <ControlledToast toast={toast} onClose={desk.forgetChanged} />
    </SettingsLayout>
  );
}
