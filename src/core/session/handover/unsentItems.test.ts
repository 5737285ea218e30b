import { describe, expect, it } from 'vitest';
import { ADMIN_ROLE_ID, type Session, SessionState } from '../../../contracts/session.ts';
import { type IncomingAccount, incomingMayDiscard, mayDiscardOnSignOut } from './unsentItems.ts';

const of = (...businessIds: number[]) => businessIds.map((businessId) => ({ businessId }));

describe('who may discard items that have not uploaded', () => {
  const manager: Session = {
    userId: 1,
    businessId: 7,
    orgKey: 'org',
    channelDeviceId: '',
    permissions: ['ACCESS_SETTING_EDIT'],
    roleId: 3,
    state: SessionState.Active,
  };
  it.each<[string, Session | null, { businessId: number }[], boolean]>([
    ['a manager, in the own business', manager, of(7, 7), true],
    ['a cashier', { ...manager, permissions: ['ACCESS_POS'] }, of(7), false],
    ['an owner', { ...manager, permissions: [], roleId: ADMIN_ROLE_ID }, of(7), true],
    ['a manager over another business', manager, of(8), false],
    ['a manager over two businesses', manager, of(7, 8), false],
    ['nobody', null, of(7), false],
    ['a manager over nothing', manager, [], false],
  ])('at a sign-out: %s', (_who, session, rows, may) => {
    expect(mayDiscardOnSignOut(session, rows)).toBe(may);
  });

  const incoming: IncomingAccount = {
    kind: 'logon',
    permissions: ['ACCESS_BUSINESS_EDIT'],
    roleId: null,
    tokenBusinessId: 7,
    businesses: [{ businessId: '7' }],
  };
  it.each<[string, IncomingAccount | null, { businessId: number }[], boolean]>([
    ['a colleague with the right', incoming, of(7), true],
    ['a colleague without it', { ...incoming, permissions: [] }, of(7), false],
    ['a new account', { ...incoming, kind: 'signupBusiness' }, of(7), false],
    ['a login for no business', { ...incoming, tokenBusinessId: null }, of(7), false],
    ['a login for a business that is not the own', { ...incoming, businesses: [{ businessId: 8 }] }, of(7), false],
    ['an outsider', incoming, of(8), false],
    ['a colleague over two businesses', incoming, of(7, 8), false],
    ['nobody', null, of(7), false],
  ])('at a sign-in: %s', (_who, account, rows, may) => {
    expect(incomingMayDiscard(account, rows)).toBe(may);
  });
});
