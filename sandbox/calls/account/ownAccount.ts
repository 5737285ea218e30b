// What users change in their own account. A new e-mail address or phone number is only stored after the user has proved it with a
// code.

import type { Cloud } from '../../state/cloud.ts';
import type { User } from '../../state/records.ts';
import { hashPassword, isPassword } from '../../state/secrets.ts';
import { textOf } from '../../values.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { fieldRefusal, refuse, success } from '../replies.ts';
import { type OneTimeCodes, WRONG_CODE } from './oneTimeCodes.ts';

const NEW_PASSWORD = /^[A-Za-z0-9]{6,64}$/;
const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const MOBILE = /^\d{6,20}$/;

export function ownAccountCalls(cloud: Cloud, codes: OneTimeCodes): Endpoint[] {
  const isTaken = (own: User, isSame: (user: User) => boolean) =>
    [...cloud.users.values()].some((user) => user !== own && !user.removed && isSame(user));

  const sendCode = (to: string, { userId }: User): Reply =>
    success({ detail: { requestId: codes.send(to, { changeOf: userId }), requiresOtp: true } });

  const confirm = (field: 'email' | 'mobileNumber') => (call: Call) => {
    const { user, body, at } = call;
    const code = codes.take(textOf(body.requestId), textOf(body.otp), user.userId);
    if (!code || code.to.includes('@') !== (field === 'email')) return refuse(WRONG_CODE);
    user[field] = code.to;
    user.modifiedAt = at;
    return success();
  };

  return [
    {
      method: 'PUT',
      pattern: '/v1/Manage/ChangePassword',
      run({ user, body, at }) {
        const [current, next] = [String(body.currentPassword ?? ''), String(body.newPassword ?? '')];
        if (!isPassword(current, user.passwordHash)) return fieldRefusal('currentPassword', 'The current password is not right');
        if (!NEW_PASSWORD.test(next)) return fieldRefusal('newPassword', 'Please use 6 to 64 letters and digits');
        if (next !== body.confirmPassword) return fieldRefusal('confirmPassword', 'The passwords are not the same');
        user.passwordHash = hashPassword(next);
        user.modifiedAt = at;
        return success();
      },
    },
    {
      method: 'PUT',
      pattern: '/v1/Manage/ChangeEmail',
      run({ user, body }) {
        const email = textOf(body.email);
        if (!EMAIL.test(email)) return fieldRefusal('email', 'Please enter a valid email address');
        const isTheirs = isTaken(user, (other) => other.email.toLowerCase() === email.toLowerCase());
        return isTheirs ? fieldRefusal('email', 'This email is already in use') : sendCode(email, user);
      },
    },
    { method: 'PUT', pattern: '/v1/Manage/ChangeEmailValidotp', run: confirm('email') },
    {
      method: 'PUT',
      pattern: '/v1/Manage/ChangeMobileNumber',
      run({ user, body }) {
        const number = textOf(body.mobileNumber);
        if (!MOBILE.test(number)) return fieldRefusal('mobileNumber', 'Please enter a valid mobile number');
        const isTheirs = isTaken(user, (other) => other.phoneCode + other.mobileNumber === user.phoneCode + number);
        return isTheirs ? fieldRefusal('mobileNumber', 'This mobile number is already in use') : sendCode(number, user);
      },
    },
    { method: 'PUT', pattern: '/v1/Manage/ChangeMobileNumberValidotp', run: confirm('mobileNumber') },
  ];
}
