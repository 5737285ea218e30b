import type { TextKey } from '../../locales/english/dictionary.ts';

/** The names are the server's. Nothing is trimmed, since an old password may contain spaces. */
export interface Passwords {
  readonly currentPassword: string;
  readonly newPassword: string;
  readonly confirmPassword: string;
}

export type PasswordReasons = Partial<Record<keyof Passwords, TextKey>>;

const [SHORTEST, LONGEST] = [6, 64];

function wrongNew({ currentPassword, newPassword }: Passwords): TextKey | null {
  if (newPassword === '') return 'settings.newPasswordRequired';
  if (newPassword.length < SHORTEST || newPassword.length > LONGEST) return 'settings.newPasswordMinLength';
  if (!/^[A-Za-z0-9]+$/.test(newPassword)) return 'settings.newPasswordLettersDigits';
  return newPassword === currentPassword ? 'settings.passwordMustDiffer' : null;
}

/** Everything that is wrong, by field. */
export function passwordReasons(passwords: Passwords): PasswordReasons {
  const newPassword = wrongNew(passwords);
  return {
    ...(passwords.currentPassword === '' && { currentPassword: 'settings.currentPasswordRequired' }),
    ...(newPassword && { newPassword }),
    ...(passwords.newPassword !== passwords.confirmPassword && { confirmPassword: 'settings.passwordsNoMatch' }),
  };
}
