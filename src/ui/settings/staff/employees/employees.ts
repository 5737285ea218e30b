// The form of an employee: checks the typed values and builds the record for the server.

import type { Employee } from '../../../../rules/shop/staff/employeeRecord.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { EmployeeStatus } from '../../../base/choices/serverCodes.ts';
import { isEmailAddress } from '../../../base/emailAddress.ts';
import { normalizePhone, validatePhone } from '../../../base/phone/validatePhone.ts';
import type { FormProblem } from '../../../frame/lists/desk/reasons.ts';

export interface EmployeeForm {
  readonly name: string;
  readonly email: string;
  readonly mobileNumber: string;
  /** The first password of a new employee. */
  readonly password: string;
  /** Empty while none is chosen. */
  readonly roleId: string;
  readonly status: number;
  /** In the order in which they were chosen. */
  readonly businessIds: readonly number[];
}

export const employeeFormOf = (employee: Employee | null): EmployeeForm => ({
  name: employee?.name ?? '',
  email: employee?.email ?? '',
  mobileNumber: employee?.mobileNumber ?? '',
  password: '',
  roleId: employee?.roleId ? String(employee.roleId) : '',
  status: employee?.status || EmployeeStatus.ACTIVE,
  businessIds: employee?.businessIds ?? [],
});

const NAME_MAX = 100;

const isPhoneKept = ({ mobileNumber }: EmployeeForm, edited: Employee | null) =>
  normalizePhone(mobileNumber) === normalizePhone(edited?.mobileNumber ?? '');

export function employeeProblems(form: EmployeeForm, edited: Employee | null, dialCode: string): readonly FormProblem[] {
  const name = form.name.trim();
  const email = form.email.trim();
  const wrongPhone =
    isPhoneKept(form, edited) || normalizePhone(form.mobileNumber) === '' ? null : validatePhone(dialCode, form.mobileNumber);
  const problems: readonly (FormProblem | false | null)[] = [
    name === '' && { field: 'displayName', key: 'security.employeeNameRequired' },
    name.length > NAME_MAX && { field: 'displayName', key: 'security.nameMax100' },
    email === '' && { field: 'email', key: 'security.emailRequired' },
    email !== '' && !isEmailAddress(email) && { field: 'email', key: 'security.emailInvalid' },
    wrongPhone && { field: 'mobileNumber', ...wrongPhone },
    form.roleId === '' && { field: 'roleId', key: 'security.roleRequired' },
    !edited && form.password.trim() === '' && { field: 'password', key: 'security.passwordRequired' },
  ];
  return problems.filter((problem) => problem !== false && problem !== null);
}

/** A number that was not touched goes back as it was stored, even one that today's rules would refuse. */
export const employeeBody = (form: EmployeeForm, edited: Employee | null): JsonRecord => ({
  ...(edited && { employeeId: edited.employeeId }),
  displayName: form.name.trim(),
  email: form.email.trim(),
  mobileNumber: edited && isPhoneKept(form, edited) ? edited.mobileNumber : normalizePhone(form.mobileNumber),
  ...(!edited && { password: form.password }),
  roleId: Number(form.roleId),
  status: form.status,
  businessIds: form.businessIds.join(','),
});

export interface PasswordForm {
  readonly name: string;
  readonly newPassword: string;
  readonly confirmPassword: string;
}

const PASSWORD_MIN = 6;

/** Returns one problem at a time, because the second password is compared with the first. */
export function passwordProblems({ newPassword, confirmPassword }: PasswordForm): readonly FormProblem[] {
  if (newPassword.trim() === '') return [{ field: 'newPassword', key: 'security.newPasswordRequired' }];
  if (newPassword.length < PASSWORD_MIN) return [{ field: 'newPassword', key: 'security.passwordMin6' }];
  if (newPassword !== confirmPassword) return [{ field: 'confirmPassword', key: 'security.passwordsNoMatch' }];
  return [];
}
