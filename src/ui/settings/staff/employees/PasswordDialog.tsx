import type { Employee } from '../../../../rules/shop/staff/employeeRecord.ts';
import type { Editor } from '../../../frame/lists/desk/editor.ts';
import type { FormDesk } from '../../../frame/lists/desk/formDesk.ts';
import { FormDialog } from '../../../frame/lists/FormDialog.tsx';
import { Field } from '../../../kit/fields/Field.tsx';
import { PasswordInput } from '../../../kit/fields/PasswordInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { PasswordForm } from './employees.ts';

interface PasswordDialogProps {
  readonly editor: Editor<Employee, PasswordForm>;
  readonly form: FormDesk<Employee, PasswordForm>;
  readonly saving: boolean;
}

/** Gives a new password to an employee who has forgotten his own. */
export function PasswordDialog({ editor, form, saving }: PasswordDialogProps) {
  const { t } = useLanguage();
  return (
    <FormDialog
      editor={editor}
      form={form}
      saving={saving}
      busy={saving}
      width="small"
      title={t('security.resetPassword')}
      saveText={t('security.resetPassword')}
      busyText={t('security.resetting')}
    >
      {({ form: typed, fill, isWrong, busy }) => (
        <>
          <p>
            {t('security.resetPasswordFor')} <b dir="auto">{typed.name}</b>
          </p>
          <Field label={t('security.newPasswordLabel')} help={t('security.min6Chars')} error={isWrong('newPassword')}>
            <PasswordInput
              autoComplete="new-password"
              showLabel={t('security.show')}
              placeholder={t('security.enterNewPassword')}
              readOnly={busy}
              value={typed.newPassword}
              onChange={(newPassword) => fill({ newPassword })}
            />
          </Field>
          <Field label={t('security.confirmPasswordLabel')} error={isWrong('confirmPassword')}>
            <PasswordInput
              autoComplete="new-password"
              showLabel={t('security.show')}
              placeholder={t('security.confirmNewPassword')}
              readOnly={busy}
              value={typed.confirmPassword}
              onChange={(confirmPassword) => fill({ confirmPassword })}
            />
          </Field>
        </>
      )}
    </FormDialog>
  );
}
