// The first stop of every request of a page. Signing in, switching business and signing out are answered here, always by the
// server and never from a stored reply; everything else goes on to the account that is open. One sign-in runs at a time, so that
// two never open two databases or mix up their tokens.

import { type Clock, systemClock } from '../../../contracts/clock.ts';
import { HandoverReason } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import type { Profile } from '../../../contracts/profile.ts';
import type { RouterReply } from '../../../contracts/requests.ts';
import { type ApiAnswer, Purpose, type Transport } from '../../../contracts/transport.ts';
import { pathOf } from '../../../rules/routes/matchRoute.ts';
import { type AcceptedRequest, refusalCodeOf, validateRequest } from '../../../rules/routes/pageRequests.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { ROUTES } from '../../../rules/routes/routeTable.ts';
import { AuthErrorCode, AuthText, refuse, refuseWithHandover } from '../../../rules/session/signInTexts.ts';
import { isOtherSession } from '../../net/otherSession.ts';
import { noteLoss, quietLog, quietly } from '../../quietly.ts';
import { mapAnswer } from '../../routes/networkPath.ts';
import { reauth } from '../../routes/routerReplies.ts';
import type { RandomBytes } from '../accounts/accountKeyring.ts';
import type { AccountManager } from '../accounts/accountManager.ts';
import { AuthKind, authKindOf, rewriteReply, type SignInInfo, signInFromReply } from '../authReplies.ts';
import type { ProblemsExport } from '../handover/copyUnsent.ts';
import { createHandover } from '../handover/handover.ts';
import { oneAtATime } from '../oneAtATime.ts';
import type { SessionCore } from '../sessionCore.ts';
import type { PageCall } from '../workerServices.ts';
import { createSignInCompletion, SESSION_REF_KEY, signInIncomplete } from './completeSignIn.ts';
import { createSessionWatch, type SessionWatch } from './sessionWatch.ts';
import { createSignOut, type HandoverCalls } from './signOut.ts';
import { createVerifyMemory } from './verifyMemory.ts';

export interface AuthGatewayDeps {
  readonly profile: Profile;
  readonly accounts: AccountManager<SessionCore>;
  /** Sends exactly the given token; none with null. */
  readonly makeTransport: (token: string | null) => Transport;
  readonly randomBytes: RandomBytes;
  readonly problems: ProblemsExport;
  readonly pin?: { reset(): void };
  readonly onAccountLocked?: (accountId: string, message: string) => void;
  readonly emit?: (type: string, payload: unknown) => void;
  readonly log?: Log;
  readonly clock?: Clock;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly uploadWaitMs?: number;
}

export interface AuthGateway {
  /** Never rejects: a failure is a reply too. */
  request(call: PageCall): Promise<RouterReply>;
  /** Null for everything that isn't about signing in or out. */
  kindOf(call: PageCall): AuthKind | null;
  /** Signing in is allowed, because it resets a forgotten PIN, and so is signing out. */
  allowedWhileLocked(call: PageCall): boolean;
  readonly refreshPermissions: SessionWatch['refreshPermissions'];
  /** The reference that the page holds in place of the token. */
  sessionRef(): string | null;
  readonly handover: HandoverCalls;
}

type PageRequest = AcceptedRequest['value'];

const OPEN_WHILE_LOCKED: ReadonlySet<AuthKind | null> = new Set([
  AuthKind.Logon,
  AuthKind.OtpVerify,
  AuthKind.Signout,
  AuthKind.Guest,
]);

export function createAuthGateway(deps: AuthGatewayDeps): AuthGateway {
  const { profile, accounts, makeTransport, randomBytes, problems, pin, onAccountLocked, clock = systemClock } = deps;
  if (!profile || !accounts || typeof makeTransport !== 'function' || typeof randomBytes !== 'function') {
    throw new TypeError('createAuthGateway: profile, accounts, makeTransport and randomBytes are required');
  }
  const log = quietLog(deps.log);
  const emit = (type: string, payload: unknown) => void quietly(() => deps.emit?.(type, payload));
  const inTurn = oneAtATime();
  const { sleep, uploadWaitMs } = deps;
  const handover = createHandover({ clock, randomBytes, sleep, uploadWaitMs, problems, log });
  const completion = createSignInCompletion({
    profile,
    accounts,
    makeTransport,
    randomBytes,
    handover,
    sleep,
    pin,
    onAccountLocked,
    emit,
    log,
  });
  const signOut = createSignOut({ accounts, handover, finishSignIn: completion.finishSignIn, inTurn, pin, log });
  const watch = createSessionWatch(log);
  const verifyOnce = createVerifyMemory<PageRequest>({
    clock,
    log,
    verify: (request) => inTurn(() => signInCall(AuthKind.OtpVerify, request)),
  });

  const check = ({ req }: PageCall) => validateRequest(req, { routeTable: ROUTES });

  function kindOf(call: PageCall): AuthKind | null {
    const checked = check(call);
    return checked.ok ? kindOfRequest(checked.value) : null;
  }

  async function request(call: PageCall): Promise<RouterReply> {
    const checked = check(call);
    const page = checked.ok ? checked.value : null;
    const kind = page && kindOfRequest(page);
    if (page && kind && kind !== AuthKind.CreateBusiness) {
      try {
        return await answer(kind, page);
      } catch (error) {
        noteLoss(error);
        log('auth-error', { kind });
        return signInIncomplete();
      }
    }
    const core = accounts.core();
    if (core) {
      const asked = core.session.get();
      const reply = await core.services.request(call);
      if (!isOtherSession(asked, core.session.get())) watch.observe(core, page, reply); // another shop has its own settings
      return reply;
    }
    return checked.ok ? reauth(RouterText.NO_SESSION) : refuse(RouterText.BAD_REQUEST, refusalCodeOf(checked.reason));
  }

  function answer(kind: Exclude<AuthKind, 'createBusiness'>, page: PageRequest): Promise<RouterReply> {
    switch (kind) {
      case AuthKind.OtpVerify:
        return verifyOnce(page);
      case AuthKind.Logon:
      case AuthKind.SignupBusiness:
        return inTurn(() => signInCall(kind, page));
      case AuthKind.Switch:
        return inTurn(() => switchCall(page));
      case AuthKind.Signout:
        return inTurn(() => signOut.signOutCall(page));
      case AuthKind.Guest:
        return guestCall(page);
    }
  }

  /** Sends no token: that of the open account plays no part in a new sign-in. */
  function sendAsGuest({ method, url, params, data }: PageRequest): Promise<ApiAnswer> {
    return makeTransport(null).send({
      method,
      path: pathOf(url),
      purpose: Purpose.Online,
      ...(params && { params }),
      ...(method !== 'GET' && { body: data ?? {} }),
    });
  }

  async function guestCall(page: PageRequest): Promise<RouterReply> {
    return mapAnswer(await sendAsGuest(page), pathOf(page.url), () => {}).reply;
  }

  async function signInCall(kind: AuthKind, page: PageRequest): Promise<RouterReply> {
    const reply = await guestCall(page);
    return reply.ok ? finishOrPassOn(kind, page, reply.data) : reply;
  }

  async function finishOrPassOn(kind: AuthKind, page: PageRequest, raw: unknown): Promise<RouterReply> {
    const info: SignInInfo | null = signInFromReply(kind, page.data, raw);
    // A wrong password, or a new user who has no business yet: the page knows how to handle the server's own reply.
    if (!info) return { ok: true, data: rewriteReply(raw, null), meta: { source: 'network' } };
    return completion.finishSignIn(kind, info, raw);
  }

  async function switchCall(page: PageRequest): Promise<RouterReply> {
    const core = accounts.core();
    if (!core?.session.get()) return reauth(RouterText.NO_SESSION);
    if (!core.session.isActive()) return reauth();
    const unsent = accounts.unsent() > 0 ? await handover.uploadTry(core) : 0;
    if (unsent > 0) {
      // The server invalidates the old token at a switch, so rows that still wait could no longer upload.
      const state = handover.open(HandoverReason.BusinessSwitch, core);
      return refuseWithHandover(AuthText.unsentSwitch(unsent), AuthErrorCode.UnsentRows, unsent, state);
    }
    // A pull that is still running would be answered "signed out" for the old token, and that would end the new session.
    quietly(() => core.pull.cancelRunning('switch'));
    try {
      const path = pathOf(page.url);
      const answer = await core.transport.send({ method: 'POST', path, body: page.data ?? {}, purpose: Purpose.Online });
      const { reply } = mapAnswer(answer, path, (reason) => core.session.lost(reason));
      return reply.ok ? await finishOrPassOn(AuthKind.Switch, page, reply.data) : reply;
    } finally {
      quietly(() => core.pull.releaseHold());
    }
  }

  return Object.freeze({
    request,
    kindOf,
    allowedWhileLocked: (call: PageCall) => OPEN_WHILE_LOCKED.has(kindOf(call)),
    refreshPermissions: watch.refreshPermissions,
    sessionRef: () => quietly(() => accounts.core()?.repos.kv.get(SESSION_REF_KEY)) ?? null,
    handover: signOut.calls,
  } satisfies AuthGateway);
}

function kindOfRequest({ method, url }: PageRequest): AuthKind | null {
  return authKindOf(method, pathOf(url));
}
