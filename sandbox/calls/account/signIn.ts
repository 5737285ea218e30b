// Sign-in, one-time codes, business switch and sign-out. A token belongs to a user, a business and a device:
// signing in on another device ends the user's other tokens, on the same device it replaces the old one.

import { randomUUID } from 'node:crypto';
import type { JsonRecord } from '../../../src/rules/values.ts';
import { COUNTRIES, settingsAtHome } from '../../reference/countries.ts';
import { NEW_LISTS, NEW_SETTINGS } from '../../reference/newBusiness.ts';
import type { Cloud } from '../../state/cloud.ts';
import { type Business, type Grant, OWNER_ROLE_ID, type User } from '../../state/records.ts';
import { hashToken, isPassword, newToken } from '../../state/secrets.ts';
import { openBusiness } from '../../trade/newBusiness.ts';
import { idOf, textOf } from '../../values.ts';
import type { Endpoint, Reply } from '../endpoint.ts';
import { permissionsOf } from '../permission.ts';
import { Code, fieldRefusal, refusal, refuse, success } from '../replies.ts';
import { type OneTimeCodes, WRONG_CODE } from './oneTimeCodes.ts';

const WRONG_SIGN_IN = 'Wrong sign-in details. Please check them and try again.';
const BLOCKED = 'This sign-in is blocked. Please ask the business owner.';

export function businessesOf(cloud: Cloud, user: User): Business[] {
  return user.businessIds.flatMap((id) => cloud.businesses.get(id) ?? []);
}

export function businessList(cloud: Cloud, user: User, selectedId: number): JsonRecord[] {
  return businessesOf(cloud, user).map(({ businessId, businessName }) => ({
    businessId,
    businessName,
    selected: businessId === selectedId,
  }));
}

function grantToken(cloud: Cloud, user: User, businessId: number, device: string): string {
  for (const grant of cloud.grants.values()) {
    if (grant.userId === user.userId && !grant.ended) grant.ended = grant.device === device ? 'revoked' : 'elsewhere';
  }
  const token = newToken(user.orgKey);
  const grant: Grant = { tokenHash: hashToken(token), userId: user.userId, businessId, device };
  cloud.grants.set(grant.tokenHash, grant);
  return token;
}

function signIn(cloud: Cloud, user: User | undefined, body: JsonRecord): Reply {
  if (!user) return refusal(Code.WrongSignIn, WRONG_SIGN_IN);
  if (user.blocked) return refusal(Code.WrongSignIn, BLOCKED);
  const businessId = user.businessIds[0] ?? 0;
  return success({
    detail: {
      token: grantToken(cloud, user, businessId, textOf(body.channelDeviceId)),
      permissions: permissionsOf(cloud, user),
      listBusiness: businessList(cloud, user, businessId),
    },
  });
}

const digitsOf = (value: unknown) => textOf(value).replace(/\D/g, '');
const usersOf = (cloud: Cloud) => [...cloud.users.values()].filter(({ removed }) => !removed);
const byEmail = (cloud: Cloud, email: string) =>
  usersOf(cloud).find((user) => email !== '' && user.email.toLowerCase() === email.toLowerCase());
const byNumber = (cloud: Cloud, digits: string) =>
  usersOf(cloud).find((user) => digits !== '' && user.phoneCode + user.mobileNumber === digits);

export function signInCalls(cloud: Cloud, codes: OneTimeCodes): Endpoint[] {
  const withPassword = (user: User | undefined, body: JsonRecord) =>
    signIn(cloud, user && isPassword(String(body.password ?? ''), user.passwordHash) ? user : undefined, body);

  const sendCode = (field: string, to: string, body: JsonRecord): Reply => {
    if (to === '') return fieldRefusal(field, 'Please enter valid inputs');
    return success({ detail: { requestId: codes.send(to, { countryCode: textOf(body.countryCode) }) } });
  };

  return [
    {
      method: 'POST',
      pattern: '/v1/account/logonE',
      open: true,
      run: ({ body }) => withPassword(byEmail(cloud, textOf(body.email)), body),
    },
    {
      method: 'POST',
      pattern: '/v1/account/logonM',
      open: true,
      run: ({ body }) => withPassword(byNumber(cloud, digitsOf(body.msisdn)), body),
    },
    {
      method: 'POST',
      pattern: '/v1/account/Register/Email',
      open: true,
      run: ({ body }) => sendCode('email', textOf(body.email), body),
    },
    {
      method: 'POST',
      pattern: '/v1/account/Register/MobileNumber',
      open: true,
      run: ({ body }) => sendCode('mobileNumber', digitsOf(body.mobileNumber), body),
    },
    {
      method: 'POST',
      pattern: '/v1/account/Register/verify',
      open: true,
      run({ body }) {
        const code = codes.take(textOf(body.requestId), textOf(body.otp));
        if (!code) return refuse(WRONG_CODE);
        const dialCode = digitsOf(code.countryCode);
        const user = byEmail(cloud, code.to) ?? byNumber(cloud, code.to) ?? byNumber(cloud, dialCode + code.to);
        if (user) return signIn(cloud, user, body);
        const isEmail = code.to.includes('@');
        const signupToken = randomUUID();
        cloud.signUps.set(signupToken, {
          email: isEmail ? code.to : '',
          phoneCode: dialCode,
          mobileNumber: isEmail ? '' : code.to,
        });
        const countryName = COUNTRIES.find(({ phoneCode }) => phoneCode === dialCode)?.name ?? '';
        return success({ detail: { signupToken, countryName } });
      },
    },
    {
      method: 'POST',
      pattern: '/v1/account/Register/business',
      open: true,
      run({ body, at }) {
        const signupToken = textOf(body.signupToken);
        const person = cloud.signUps.get(signupToken);
        if (!person) return refuse(WRONG_CODE);
        const userId = cloud.nextId('user');
        const email = person.email || textOf(body.businessEmail);
        const business = openBusiness(cloud, {
          orgKey: `org${userId}`,
          businessName: textOf(body.businessName) || 'My business',
          businessTypeId: idOf(body.businessTypeId) || 1,
          businessPhone: textOf(body.businessPhone),
          settings: { ...NEW_SETTINGS, ...settingsAtHome(person.phoneCode) },
          lists: NEW_LISTS,
        });
        const user: User = {
          ...person,
          userId,
          email,
          userName: email.split('@')[0] || 'Owner',
          orgKey: business.orgKey,
          roleId: OWNER_ROLE_ID,
          blocked: false,
          removed: false,
          businessIds: [business.businessId],
          passwordHash: '', // until a password is set, the user signs in with codes
          createdAt: at,
          modifiedAt: at,
        };
        cloud.users.set(userId, user);
        cloud.signUps.delete(signupToken);
        return signIn(cloud, user, body);
      },
    },
    {
      method: 'POST',
      pattern: '/v1/account/Signout',
      open: true, // so that an expired token can sign out too
      run({ token }) {
        const grant = cloud.grants.get(hashToken(token));
        if (grant) grant.ended ??= 'revoked';
        return success();
      },
    },
    {
      method: 'POST',
      pattern: '/v1/Business/Switch',
      run({ body, user, author }) {
        const business = businessesOf(cloud, user).find(({ businessId }) => businessId === idOf(body.businessId));
        if (!business) return refuse('This business is not open to you.');
        const device = textOf(body.channelDeviceId) || author.device;
        return success({
          detail: {
            token: grantToken(cloud, user, business.businessId, device),
            permissions: permissionsOf(cloud, user),
          },
        });
      },
    },
  ];
}
