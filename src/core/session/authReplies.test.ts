import { randomBytes } from 'node:crypto';
import { describe, expect, it } from 'vitest';
import { isSuccess } from '../../rules/routes/replies.ts';
import {
  authKindOf,
  isSessionRef,
  makeSessionRef,
  parsePermissions,
  permissionsFromMyPermissions,
  profileOf,
  rewriteReply,
  samePermissionList,
  selectedBusinessId,
  signInFromReply,
  timeZoneOf,
} from './authReplies.ts';

it.each([
  ['post', '/v1/account/LOGONE', 'logon'],
  ['POST', '/v1/account/logonM', 'logon'],
  ['POST', '/v1/account/logon', null],
  ['GET', '/v1/account/logonE', null],
  ['POST', '/v2/account/logonE', null],
  ['POST', '/v1/account/Register/verify', 'otpVerify'],
  ['POST', '/v1/account/Register/business', 'signupBusiness'],
  ['POST', '/v1/account/register/mobilenumber', 'guest'],
  ['POST', '/v1/Business/Switch', 'switch'],
  ['POST', '/v1/Business/Create', 'createBusiness'],
  ['POST', '/v1/account/Signout', 'signout'],
  ['GET', '/v1/list/Country', 'guest'],
  ['POST', '/v1/list/Country', null],
  ['GET', '/v1/list/Country/1', null],
])('%s %s is the sign-in call %s', (method, path, expected) => {
  expect(authKindOf(method, path)).toBe(expected);
});

it('makes random session references, and recognises nothing else as one', () => {
  const ref = makeSessionRef(randomBytes);
  expect([ref.length, isSessionRef(ref)]).toEqual([26, true]);
  expect(makeSessionRef(randomBytes)).not.toBe(ref);
  for (const other of [
    `dsk:${'a'.repeat(15)}`,
    `dsk:${'a'.repeat(65)}`,
    `dsk:${'a'.repeat(20)}=`,
    `${ref}\n`,
    'orgKey|token',
    null,
  ]) {
    expect(isSessionRef(other), String(other)).toBe(false);
  }
});

it.each([
  [{ code: 0 }, true],
  [{ code: null, responseCode: '0' }, true],
  [{ code: '00' }, false],
  [{ code: 58, responseCode: '0' }, false],
  [{}, false],
  ['0', false],
])('%j is a success: %s', (body, expected) => {
  expect(isSuccess(body)).toBe(expected);
});

it('reads permission codes from a text or a list', () => {
  expect(parsePermissions(' A, ,B ')).toEqual(['A', 'B']);
  expect(parsePermissions(['A', ' ', 5])).toEqual(['A', '5']);
  expect(parsePermissions(null)).toEqual([]);
  expect(samePermissionList(['a', 'B'], ['b', 'A ', 'a'])).toBe(true);
  expect(samePermissionList(null, [' '])).toBe(true);
  expect(samePermissionList(['A'], ['A', 'B'])).toBe(false);
});

it.each([
  [[{ businessId: 1 }, { businessId: 2, selected: true }], 2],
  [[{ businessId: '7' }], 7],
  [[{ businessId: 0 }], null],
  [[{ businessId: 1.5 }], null],
  [[], null],
  ['1', null],
])('of the businesses %j, the login is for %s', (businesses, expected) => {
  expect(selectedBusinessId(businesses)).toBe(expected);
});

describe('a sign-in reply', () => {
  const reply = {
    code: '0',
    detail: { token: 'org|secret', permissions: 'A,B', listBusiness: [{ businessId: 3, businessName: 'Kiosk', selected: true }] },
  };

  it('gives the token, the permissions and the businesses', () => {
    expect(signInFromReply('logon', { channelDeviceId: 'd'.repeat(300) }, reply)).toEqual({
      token: 'org|secret',
      permissions: ['A', 'B'],
      businessId: 3,
      businesses: reply.detail.listBusiness,
      channelDeviceId: 'd'.repeat(128),
    });
    expect(signInFromReply('switch', { businessId: '9' }, reply), 'the business that was asked for').toMatchObject({
      businessId: 9,
    });
    expect(signInFromReply('logon', null, { code: 0, detail: { token: 't' } })).toMatchObject({
      businessId: null,
      businesses: [],
    });
  });

  it('is ignored without a token, without success or from another call', () => {
    expect(signInFromReply('otpVerify', {}, { code: '0', detail: { signupToken: 's' } })).toBeNull();
    expect(signInFromReply('logon', {}, { code: '0', detail: { token: '' } })).toBeNull();
    expect(signInFromReply('logon', {}, { ...reply, code: 58 })).toBeNull();
    expect(signInFromReply('guest', {}, reply)).toBeNull();
  });

  it('reaches the page with a reference in place of the token', () => {
    const shown = rewriteReply(reply, 'dsk:ref', { listBusiness: [], token: 'org|other' });
    expect(shown).toEqual({ code: '0', detail: { token: 'dsk:ref', permissions: 'A,B', listBusiness: [] } });
    expect(reply.detail.token, 'the reply itself stays').toBe('org|secret');
    expect(rewriteReply({ detail: { token: 'x' } }, null)).toEqual({ detail: { token: null } });
    expect(rewriteReply({ code: '0', detail: { signupToken: 's' } }, 'dsk:ref')).toEqual({
      code: '0',
      detail: { signupToken: 's' },
    });
  });
});

it.each([
  [
    { code: 0, user: { userId: '12', roleId: '' } },
    { userId: 12, roleId: null },
  ],
  [
    { code: 0, user: { userId: 12, roleId: '3' } },
    { userId: 12, roleId: 3 },
  ],
  [{ code: 0, user: { userId: 0 } }, null],
  [{ code: 0, user: { userId: 'abc' } }, null],
  [{ code: 401, user: { userId: 12 } }, null],
  ['<html>', null],
])('the profile reply %j is the user %j', (raw, expected) => {
  expect(profileOf(raw)).toEqual(expected);
});

it.each([
  [{ permissions: 'A,B' }, { list: ['A', 'B'], roleId: null }],
  [
    { code: '00', permissions: '' },
    { list: [], roleId: null },
  ],
  [
    { code: 0, permissions: 'A', roleId: '3' },
    { list: ['A'], roleId: 3 },
  ],
  [{ code: 1, permissions: 'A' }, null],
  [{ code: 0, permissions: ['A'] }, null],
  [null, null],
])('the permissions reply %j gives %j; an invalid one gives null', (raw, expected) => {
  expect(permissionsFromMyPermissions(raw)).toEqual(expected);
});

it('reads the time zone of a business from a successful reply only', () => {
  const data = [{ name: 'GENERAL.TIMEZONEID', value: '92' }];
  expect(timeZoneOf({ code: '0', data })).toBe('Asia/Kolkata');
  expect(timeZoneOf({ code: 1, data })).toBeNull();
});
