import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { openTestDatabase, type TestDatabase } from '../../../test/support/openTestDatabase.ts';
import type { EntityType, Op } from '../../contracts/outbox.ts';
import { type Session, SessionState } from '../../contracts/session.ts';
import { createRepositories, type Repositories } from '../db/repositories.ts';
import { isOtherSession } from '../net/otherSession.ts';
import { createSessionHolder, SESSION_KEY, TOKEN_KEY } from './sessionHolder.ts';

const ASHA: Session = {
  userId: 1,
  businessId: 101,
  orgKey: 'org',
  channelDeviceId: 'till',
  permissions: ['ACCESS_POS'],
  roleId: null,
  state: SessionState.Active,
};
const TOKEN = 'org|secret';

let database: TestDatabase;
let repos: Repositories;
beforeEach(async () => {
  database = await openTestDatabase();
  repos = createRepositories(database.driver);
});
afterEach(() => database.close());

/** The holder as a restart finds it. */
const holder = () => createSessionHolder(repos);

function queue(row: Partial<Session> = {}, entityType: EntityType = 'Order', op: Op = 'Create'): number {
  const { userId, businessId } = { ...ASHA, ...row };
  const entityUuid = crypto.randomUUID();
  return repos.outbox.insertIgnore({ entityType, entityUuid, op, payloadJson: '{}', userId, businessId, createdAt: 1 }).id;
}

describe('signing in', () => {
  it('lasts over a restart', () => {
    expect(holder().signIn({ ...ASHA, state: SessionState.Reauth }, TOKEN)).toEqual({ ok: true, resume: false });
    const restarted = holder();
    expect(restarted.get()).toEqual(ASHA);
    expect(restarted.token()).toBe(TOKEN);
  });

  it('is refused while another business or user has unsent rows, and then changes nothing', () => {
    const session = holder();
    session.signIn(ASHA, TOKEN);
    queue({ businessId: 102 });
    queue({ userId: 2 });
    queue();
    expect(session.signIn(ASHA, 'org|other')).toEqual({ ok: false, reason: 'UNSENT_OTHER_ACCOUNT', unsent: 2 });
    expect([session.get(), session.token()]).toEqual([ASHA, TOKEN]);
  });

  it('is allowed while a colleague has only unsent edits of customers, which anybody may send', () => {
    queue({ userId: 2 }, 'Customer', 'Update');
    expect(holder().signIn(ASHA, TOKEN).ok).toBe(true);
  });

  it('is not ended by a late answer to an earlier sign-in, even of the same user', () => {
    const session = holder();
    session.signIn(ASHA, TOKEN);
    const before = session.get();
    session.signIn(ASHA, 'org|newer');
    expect(isOtherSession(before, session.get())).toBe(true);
    expect(session.get()?.state).toBe('active');
  });

  it('needs a user, a business and a list of permissions', () => {
    for (const odd of [{ businessId: '12' }, { userId: 1.5 }, { permissions: 'ACCESS_POS' }]) {
      const session = { ...ASHA, ...odd } as unknown as Session;
      expect(holder().signIn(session, TOKEN)).toEqual({ ok: false, reason: 'BAD_SESSION' });
      repos.kv.set(SESSION_KEY, JSON.stringify(session));
      expect(holder().get()).toBeNull();
    }
    repos.kv.set(SESSION_KEY, '{broken');
    expect(holder().get()).toBeNull();
  });

  it('stores no token when the server gave none', () => {
    const session = holder();
    session.signIn(ASHA, '');
    expect([session.get()?.state, session.token(), repos.kv.get(TOKEN_KEY)]).toEqual(['active', null, undefined]);
  });
});

describe('a session that the server ended', () => {
  it.each([
    ['LOGGED_IN_ELSEWHERE', 'terminated', 'LOGGED_IN_ELSEWHERE'],
    ['401', 'reauth', '401'],
    [undefined, 'reauth', 'session'],
  ])('for %s keeps everything but its token until the same user signs in again', (reason, state, frozenReason) => {
    const session = holder();
    session.signIn(ASHA, TOKEN);
    queue();
    session.lost(reason);
    for (const held of [session, holder()]) expect([held.get(), held.token()]).toEqual([{ ...ASHA, state }, null]);
    expect([repos.kv.get(TOKEN_KEY), repos.outbox.frozenReason()]).toEqual([undefined, frozenReason]);
    expect(repos.outbox.countUnsent()).toBe(1);
    expect(session.signIn(ASHA, TOKEN)).toEqual({ ok: true, resume: true });
  });

  it('stays ended after a restart, although its record still says otherwise', () => {
    holder().signIn(ASHA, TOKEN);
    repos.outbox.setFrozen(true, '401');
    const restarted = holder();
    expect([restarted.get()?.state, restarted.token(), repos.kv.get(TOKEN_KEY)]).toEqual(['reauth', null, TOKEN]);
  });

  it('freezes the uploads even when nobody is signed in', () => {
    holder().lost('401');
    expect(repos.outbox.isFrozen()).toBe(true);
  });
});

it('refuses a sign-out while a row is unsent, even a refused one', () => {
  const session = holder();
  session.signIn(ASHA, TOKEN);
  const id = queue();
  repos.outbox.markConflict(id, { kind: 'Validation', message: 'no' });
  expect(session.signOut()).toEqual({ ok: false, reason: 'UNSENT_ROWS', unsent: 1 });
  repos.outbox.deleteUnsentRows([id]);
  expect(session.signOut()).toEqual({ ok: true });
  expect([session.get(), session.token(), repos.kv.get(SESSION_KEY), repos.kv.get(TOKEN_KEY)]).toEqual([
    null,
    null,
    undefined,
    undefined,
  ]);
});
