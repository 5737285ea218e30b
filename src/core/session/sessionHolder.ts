// Holds who is signed in to an account, and the login token, which never leaves the data worker. When the server ends a session,
// only the token is deleted: every bill stays, and uploads pause until the same user is back. A sign-in is refused while rows of
// another user or business wait to upload, a sign-out while any row waits.

import type { KvStore } from '../../contracts/entities.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import {
  type HeldSession,
  type Session,
  SessionLostReason,
  SessionRefusal,
  SessionState,
  type SignInResult,
  type SignOutResult,
} from '../../contracts/session.ts';
import { isRecord, parse } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';
import { matchesSession } from '../sync/rowRules.ts';

export interface SessionHolderDeps {
  readonly kv: Pick<KvStore, 'get' | 'set' | 'del'>;
  readonly outbox: Pick<OutboxStore, 'listOpen' | 'countUnsent' | 'isFrozen' | 'setFrozen'>;
}

export interface SessionHolder {
  /** The live record, not a copy. */
  get(): HeldSession | null;
  /** Null unless the session is active. */
  token(): string | null;
  signIn(next: Session, token: string | null): SignInResult;
  /** The server ended the session. */
  lost(reason?: string | null): void;
  signOut(): SignOutResult;
}

// Neither key has the page's prefix: no page ever sees them.
export const SESSION_KEY = 'worker.session';
export const TOKEN_KEY = 'worker.token';
/** Kept after a sign-out: business ids are unique only within an organisation. */
export const ORG_KEY = 'worker.orgKey';

export function createSessionHolder({ kv, outbox }: SessionHolderDeps): SessionHolder {
  let session = readSession(kv.get(SESSION_KEY));
  // Frozen uploads mean that the last session ended: its token is never sent again, not after a restart either.
  if (session?.state === SessionState.Active && outbox.isFrozen()) session.state = SessionState.Reauth;
  let token = session?.state === SessionState.Active ? kv.get(TOKEN_KEY) || null : null;

  function store(): void {
    put(SESSION_KEY, session && JSON.stringify(session));
    put(TOKEN_KEY, token);
  }

  function put(key: string, value: string | null): void {
    if (value === null) kv.del(key);
    else kv.set(key, value);
  }

  /** Changes the record itself, so that code still waiting for an answer to this session can see that the session is over. */
  function markEnded(state: SessionState): void {
    if (session) session.state = state;
  }

  function signIn(next: Session, newToken: string | null): SignInResult {
    if (!isSession(next)) return { ok: false, reason: SessionRefusal.BadSession };
    const candidate = { ...next, state: SessionState.Active };
    const strangers = outbox.listOpen().filter((row) => !matchesSession(row, candidate));
    if (strangers.length > 0) return { ok: false, reason: SessionRefusal.UnsentOtherAccount, unsent: strangers.length };
    const resume = outbox.isFrozen();
    markEnded(SessionState.Reauth); // the previous session's token is no longer valid
    session = candidate;
    token = newToken || null;
    store();
    return { ok: true, resume };
  }

  function lost(reason?: string | null): void {
    markEnded(reason === SessionLostReason.LoggedInElsewhere ? SessionState.Terminated : SessionState.Reauth);
    token = null;
    store();
    try {
      outbox.setFrozen(true, reason || 'session');
    } catch (error) {
      noteLoss(error); // without a token the next upload sends nothing anyway
    }
  }

  function signOut(): SignOutResult {
    const unsent = outbox.countUnsent();
    if (unsent > 0) return { ok: false, reason: SessionRefusal.UnsentRows, unsent };
    if (session) put(ORG_KEY, session.orgKey);
    session = null;
    token = null;
    store();
    return { ok: true };
  }

  return Object.freeze({ get: () => session, token: () => token, signIn, lost, signOut });
}

/** Checks only the fields by which rows and permissions are matched. */
function isSession(value: unknown): value is HeldSession {
  return (
    isRecord(value) &&
    Number.isSafeInteger(value.userId) &&
    Number.isSafeInteger(value.businessId) &&
    Array.isArray(value.permissions)
  );
}

function readSession(stored: string | undefined): HeldSession | null {
  const record = parse(stored ?? null);
  return isSession(record) ? record : null;
}
