// Turns a login token into a till that is ready to sell: finds the token's user, opens that user's database, stores the session
// and builds the page's reply, which never contains the token. A sign-in that would strand unsent items of another account or
// business is refused and parked while the user decides in the "Items not uploaded" dialog.

import { setTimeout as wait } from 'node:timers/promises';
import { HandoverReason, HandoverStep } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import type { Profile } from '../../../contracts/profile.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { type Session, SessionRefusal, SessionState } from '../../../contracts/session.ts';
import { type ApiAnswer, NetworkError, Purpose, type Transport } from '../../../contracts/transport.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { businessDateFormatter } from '../../../rules/session/businessDate.ts';
import { AuthErrorCode, AuthEvent, AuthText, refuse, refuseWithHandover } from '../../../rules/session/signInTexts.ts';
import { isRecord, type JsonRecord, recordOf, recordsOf } from '../../../rules/values.ts';
import { quietly } from '../../quietly.ts';
import { noAnswer } from '../../routes/routerReplies.ts';
import { matchesSession } from '../../sync/rowRules.ts';
import { accountIdOf, orgKeyFromToken, type RandomBytes } from '../accounts/accountKeyring.ts';
import { type AccountManager, AccountOpenError } from '../accounts/accountManager.ts';
import { LS_PREFIX } from '../accounts/pageStorage.ts';
import {
  AuthKind,
  makeSessionRef,
  type ProfileInfo,
  profileOf,
  rewriteReply,
  type SignInInfo,
  signInFromReply,
  timeZoneOf,
} from '../authReplies.ts';
import { rememberBusinessNames, rememberUserName } from '../handover/businessNames.ts';
import type { Handover } from '../handover/handover.ts';
import { type IncomingAccount, incomingMayDiscard } from '../handover/unsentItems.ts';
import type { SessionCore } from '../sessionCore.ts';
import { ORG_KEY } from '../sessionHolder.ts';

export interface CompleteSignInDeps {
  readonly profile: Pick<Profile, 'name' | 'apiOrigin' | 'apiBasePath'>;
  readonly accounts: Pick<AccountManager<SessionCore>, 'current' | 'open' | 'unsent' | 'pageFollows'>;
  readonly makeTransport: (token: string | null) => Transport;
  readonly randomBytes: RandomBytes;
  readonly handover: Handover;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly pin?: { reset(): void };
  readonly onAccountLocked?: (accountId: string, message: string) => void;
  readonly emit: (type: string, payload: unknown) => void;
  readonly log: Log;
}

export interface SignInCompletion {
  /** `raw` = the server's reply that came with the token. */
  finishSignIn(kind: AuthKind, info: SignInInfo, raw: unknown): Promise<RouterReply>;
}

/** Key of the reference that the page holds in place of the token. */
export const SESSION_REF_KEY = 'worker.sessionRef';
const PAGE_DEVICE_ID_KEY = `${LS_PREFIX}channelDeviceId`;

/** A login that is for a business; one without any can't sell. */
type BusinessSignIn = SignInInfo & { readonly businessId: number };

interface PendingSignIn {
  readonly kind: AuthKind;
  readonly info: BusinessSignIn;
  readonly raw: unknown;
  readonly user: ProfileInfo;
}

interface SwitchedSignIn {
  readonly info: BusinessSignIn;
  readonly raw: JsonRecord;
}

const HICCUP_PAUSES_MS = [1_000, 2_000];

export const signInIncomplete = () => refuse(AuthText.SIGNIN_INCOMPLETE, AuthErrorCode.SignInIncomplete);

export function createSignInCompletion(deps: CompleteSignInDeps): SignInCompletion {
  const { profile, accounts, makeTransport, randomBytes, handover, sleep = wait, log } = deps;
  /** Another account was opened, but no reply has told a page yet: the sign-in that opened it may have been refused. */
  let openedUntold = false;

  /**
   * Asks again after a server error or a dropped connection: the new token has already replaced the old one, so giving up now
   * would force the user to sign in again.
   */
  async function getWith(token: string, path: string): Promise<ApiAnswer> {
    const { send } = makeTransport(token);
    const ask = () => send({ method: 'GET', path, purpose: Purpose.Online });
    let answer = await ask();
    for (const pauseMs of HICCUP_PAUSES_MS) {
      if (answer.networkError !== NetworkError.Reset && (answer.httpStatus ?? 0) < 500) break;
      await sleep(pauseMs);
      answer = await ask();
    }
    return answer;
  }

  async function finishSignIn(kind: AuthKind, info: SignInInfo, raw: unknown): Promise<RouterReply> {
    const orgKey = orgKeyFromToken(info.token);
    if (orgKey === null) {
      log('auth-signin-refused', { reason: 'token-shape' });
      return signInIncomplete();
    }
    if (!isForBusiness(info)) return refuse(AuthText.NO_BUSINESS, AuthErrorCode.NoBusiness);
    const answer = await getWith(info.token, '/v1/Manage/Profile');
    if (answer.networkError) return noAnswer(answer);
    const user = profileOf(answer.raw);
    if (!user) return signInIncomplete();

    // Servers with the same origin but another base path have their own accounts.
    const apiOrigin = profile.apiOrigin + (profile.apiBasePath ?? '');
    const accountId = accountIdOf({ profileName: profile.name, apiOrigin, orgKey, userId: user.userId });
    const before = accounts.current();
    if (before && before.accountId !== accountId) {
      if (kind === AuthKind.Switch) return signInIncomplete();
      const unsent = accounts.unsent();
      if (unsent > 0) {
        log('auth-signin-refused', { reason: 'unsent-other-account' });
        return refuseOverRows(before.core, AuthText.unsentOtherAccount(unsent), unsent, { kind, info, raw, user });
      }
    }
    const opened = await accounts.open(accountId, before ? sharedShops(before.core, orgKey, info) : []);
    if (!opened.ok) {
      const isLocked = opened.reason === AccountOpenError.Locked;
      if (isLocked) quietly(() => deps.onAccountLocked?.(accountId, opened.message));
      return refuse(opened.message, isLocked ? AuthErrorCode.AccountLocked : AuthErrorCode.SignInIncomplete);
    }
    rememberUserName(opened.core.repos.kv, answer.raw);
    if (opened.changed) {
      openedUntold = true;
      deps.emit(AuthEvent.Account, { changed: true, created: opened.created });
    }
    return signInTo(opened.core, { kind, info, raw, user }, orgKey);
  }

  async function signInTo(core: SessionCore, signIn: PendingSignIn, orgKey: string): Promise<RouterReply> {
    const { kind, user } = signIn;
    let { info, raw } = signIn;
    let result = await storeSession(core, sessionOf(core, info, user, orgKey), info.token);
    let autoSwitched = false;
    if (!result.ok && result.reason === SessionRefusal.UnsentOtherAccount && kind !== AuthKind.Switch) {
      const switched = await switchToRowsBusiness(core, sessionOf(core, info, user, orgKey), info);
      if (switched) {
        autoSwitched = true;
        raw = asIfSignedInThere(raw, switched);
        info = switched.info;
        result = await storeSession(core, sessionOf(core, info, user, orgKey), info.token);
      }
    }
    if (!result.ok) {
      log('auth-signin-refused', { reason: result.reason });
      if (result.reason !== SessionRefusal.UnsentOtherAccount) return signInIncomplete();
      const unsent = result.unsent ?? 0;
      return refuseOverRows(core, AuthText.unsentOtherBusiness(unsent), unsent, { kind, info, raw, user });
    }

    const ref = makeSessionRef(randomBytes);
    quietly(() => core.repos.kv.set(SESSION_REF_KEY, ref));
    quietly(() => deps.pin?.reset());
    rememberBusinessNames(core.repos.kv, info.businesses);
    // The owner of the items that wait is back: now they can be uploaded.
    if (handover.current()?.step === HandoverStep.SignInAsOwner && openRowsOf(core).length > 0) {
      handover.setStep(HandoverStep.Choose);
    }
    const accountChanged = openedUntold;
    openedUntold = false;
    accounts.pageFollows();
    log('auth-signed-in', { kind, accountChanged, resumed: result.resume, autoSwitched });
    return {
      ok: true,
      data: rewriteReply(raw, ref),
      meta: { source: 'network', accountChanged, resumed: result.resume },
    };
  }

  async function storeSession(core: SessionCore, session: Session, token: string) {
    const answer = await getWith(token, '/v1/Business/Setting');
    if (answer.networkError || !isSuccess(answer.raw)) return core.session.signIn(session, token);
    const timeZone = timeZoneOf(answer.raw);
    return core.session.signIn(session, token, {
      settings: recordsOf(answer.raw.data),
      ...(timeZone !== null && businessDateFormatter(timeZone) && { timeZone }),
    });
  }

  /** Switches to another business of the same user when all rows that can't upload now belong to that one. */
  async function switchToRowsBusiness(core: SessionCore, session: Session, info: BusinessSignIn): Promise<SwitchedSignIn | null> {
    const rows = openRowsOf(core).filter((row) => !matchesSession(row, session));
    const [businessId, ...others] = new Set(rows.map((row) => Number(row.businessId)));
    if (businessId === undefined || others.length > 0) return null;
    if (!recordsOf(info.businesses).some((business) => Number(business.businessId) === businessId)) return null;
    const body = { businessId, channelDeviceId: info.channelDeviceId };
    const { networkError, raw } = await makeTransport(info.token).send({
      method: 'POST',
      path: '/v1/Business/Switch',
      body,
      purpose: Purpose.Online,
    });
    if (networkError || !isSuccess(raw)) return null;
    const switched = signInFromReply(AuthKind.Switch, body, raw);
    if (!switched) return null;
    log('auth-auto-switch', { rows: rows.length });
    return { info: { ...switched, businessId, businesses: info.businesses, channelDeviceId: info.channelDeviceId }, raw };
  }

  function refuseOverRows(core: SessionCore, message: string, unsent: number, signIn: PendingSignIn): RouterReply {
    const { kind, info, raw, user } = signIn;
    const incoming: IncomingAccount = {
      kind,
      permissions: info.permissions,
      roleId: user.roleId,
      tokenBusinessId: info.businessId,
      businesses: info.businesses,
    };
    const state = handover.open(HandoverReason.AccountSwitch, core, {
      canDiscard: incomingMayDiscard(incoming, openRowsOf(core)),
      parked: { kind, info, raw, incoming },
    });
    return refuseWithHandover(message, AuthErrorCode.UnsentOtherAccount, unsent, state);
  }

  return Object.freeze({ finishSignIn });
}

function isForBusiness(info: SignInInfo): info is BusinessSignIn {
  return info.businessId !== null;
}

/**
 * All businesses of the user who signs in; none when the open account belongs to another organisation. An account that an older
 * version signed out has no organisation stored: then it is taken to be the same.
 */
function sharedShops({ session, repos }: SessionCore, orgKey: string, info: BusinessSignIn): readonly number[] {
  const before = session.get()?.orgKey ?? quietly(() => repos.kv.get(ORG_KEY));
  if (before && before !== orgKey) return [];
  return [...new Set([info.businessId, ...recordsOf(info.businesses).map(({ businessId }) => Number(businessId))])];
}

export function openRowsOf(core: SessionCore) {
  return quietly(() => core.repos.outbox.listOpen()) ?? [];
}

function sessionOf(core: SessionCore, info: BusinessSignIn, user: ProfileInfo, orgKey: string): Session {
  return {
    userId: user.userId,
    businessId: info.businessId,
    orgKey,
    // The page's own device id outlives a sign-out.
    channelDeviceId: info.channelDeviceId || quietly(() => core.repos.kv.get(PAGE_DEVICE_ID_KEY)) || '',
    permissions: info.permissions,
    roleId: user.roleId,
    state: SessionState.Active,
  };
}

/** The sign-in reply with the other business selected and its permissions; the page expects the shape of a sign-in reply. */
function asIfSignedInThere(signInReply: unknown, { info, raw }: SwitchedSignIn): unknown {
  const detail = recordOf(isRecord(signInReply) && signInReply.detail);
  const listBusiness = recordsOf(detail.listBusiness).map((business) => ({
    ...business,
    selected: Number(business.businessId) === info.businessId,
  }));
  const permissions = isRecord(raw.detail) ? raw.detail.permissions : null;
  return rewriteReply(signInReply, null, { listBusiness, ...(permissions != null && { permissions }) });
}
