// Signing out deletes nothing: the database, its outbox and its key stay, only the session and the token go. It is refused while
// anything waits to upload, and then the user chooses in the "Items not uploaded" dialog, whose calls are answered here. One case
// is never refused: when the server has ended the session, nothing can upload until that user is back, so the page may leave.

import { HandoverReason, type HandoverState, HandoverStep } from '../../../contracts/handover.ts';
import type { Log } from '../../../contracts/log.ts';
import type { DesktopRequest, OkReply, RouterReply } from '../../../contracts/requests.ts';
import { Purpose } from '../../../contracts/transport.ts';
import { pathOf } from '../../../rules/routes/matchRoute.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { AuthErrorCode, AuthText, refuse, refuseWithHandover } from '../../../rules/session/signInTexts.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import type { AccountManager } from '../accounts/accountManager.ts';
import {
  type CopyReply,
  type Handover,
  HandoverRefusal,
  type HandoverRefused,
  type OpenHandover,
  type PrepareReply,
} from '../handover/handover.ts';
import { incomingMayDiscard, mayDiscardOnSignOut } from '../handover/unsentItems.ts';
import type { InTurn } from '../oneAtATime.ts';
import type { SessionCore } from '../sessionCore.ts';
import { openRowsOf, SESSION_REF_KEY, type SignInCompletion, signInIncomplete } from './completeSignIn.ts';

export interface HandoverCallsDeps {
  readonly accounts: Pick<AccountManager<SessionCore>, 'core' | 'unsent'>;
  readonly handover: Handover;
  readonly finishSignIn: SignInCompletion['finishSignIn'];
  /** Runs everything that signs in or out one at a time. */
  readonly inTurn: InTurn;
  readonly pin?: { reset(): void };
  readonly log: Log;
}

export interface HandoverCalls {
  /** `open: 'signOut'`: opens the dialog if needed; for a page that has itself stopped a sign-out because items wait. */
  state(options?: { readonly open?: unknown }): HandoverState | null;
  cancel(): { readonly ok: true };
  upload(): Promise<RouterReply>;
  /** The document is for the main process, never for a page. */
  exportDoc(): CopyReply;
  /** The document and the token are for the main process, never for a page. */
  discardPrepare(options?: { readonly confirmed?: unknown }): PrepareReply;
  discardCommit(options?: { readonly token?: unknown; readonly exportFile?: unknown }): Promise<DiscardReply>;
}

/** `next` = the answer of the sign-in or sign-out that goes on. */
export type DiscardReply = { readonly ok: true; readonly discarded: number; readonly next: RouterReply } | HandoverRefused;

export interface SignOut {
  /** Must be called inside `inTurn`. */
  signOutCall(request: DesktopRequest): Promise<RouterReply>;
  readonly calls: HandoverCalls;
}

const SIGN_OUT_PATH = '/v1/account/Signout';
const SIGN_OUT_WAIT_MS = 4_000; // the next cashier is waiting, and this computer drops the token whatever the server answers
const NO_HANDOVER: HandoverRefused = Object.freeze({ ok: false, code: HandoverRefusal.None });

export function createSignOut(deps: HandoverCallsDeps): SignOut {
  const { accounts, handover, finishSignIn, inTurn, log } = deps;

  async function signOutCall(request: DesktopRequest): Promise<RouterReply> {
    const core = accounts.core();
    if (!core) return signedOut(AuthText.SIGNED_OUT);
    const unsent = accounts.unsent();
    if (unsent === 0) return finishSignOut(core, request);
    if (core.session.get() && !core.session.isActive()) {
      quietly(() => core.repos.kv.del(SESSION_REF_KEY));
      handover.cancel();
      log('auth-left-ended-session', { unsent });
      return signedOut(AuthText.SIGNED_OUT_KEPT);
    }
    return refuseWithHandover(AuthText.unsentSignOut(unsent), AuthErrorCode.UnsentRows, unsent, openForSignOut(core));
  }

  async function finishSignOut(core: SessionCore, request: DesktopRequest): Promise<RouterReply> {
    // Offline, or refused by the server: this computer signs out all the same.
    const serverReply = core.session.isActive() ? await revokeToken(core, request) : null;
    const result = core.session.signOut();
    if (!result.ok) {
      // Something was sold while the server was being asked.
      const { unsent } = result;
      return refuse(AuthText.unsentSignOut(unsent), AuthErrorCode.UnsentRows, { data: { unsent } });
    }
    quietly(() => core.repos.kv.del(SESSION_REF_KEY));
    quietly(() => deps.pin?.reset());
    log('auth-signed-out');
    return { ok: true, data: serverReply ?? signedOutData(AuthText.SIGNED_OUT), meta: { source: 'network' } };
  }

  async function revokeToken(core: SessionCore, { url, data }: DesktopRequest): Promise<unknown> {
    const path = pathOf(url) || SIGN_OUT_PATH;
    const call = { method: 'POST', path, body: data ?? {}, purpose: Purpose.Online, timeoutMs: SIGN_OUT_WAIT_MS } as const;
    const answer = await core.transport.send(call);
    return !answer.networkError && isSuccess(answer.raw) ? answer.raw : null;
  }

  function openForSignOut(core: SessionCore): HandoverState {
    return handover.open(HandoverReason.SignOut, core, { canDiscard: signOutMayDiscard(core) });
  }

  /** Checks the right against the rows as they are now. */
  function discardAllowed({ reason, parked }: OpenHandover, core: SessionCore): boolean {
    switch (reason) {
      case HandoverReason.SignOut:
        return signOutMayDiscard(core);
      case HandoverReason.AccountSwitch:
        return incomingMayDiscard(parked?.incoming ?? null, openRowsOf(core));
      case HandoverReason.BusinessSwitch:
        return false;
    }
  }

  /** Nothing waits any more, so the refused sign-in or sign-out continues. Must be called inside `inTurn`. */
  async function continueAfter({ reason, parked }: OpenHandover): Promise<RouterReply> {
    handover.finish();
    if (reason === HandoverReason.AccountSwitch && parked) {
      const { kind, info, raw } = parked;
      try {
        return await finishSignIn(kind, info, raw);
      } catch (error) {
        noteLoss(error); // the items are uploaded or discarded already: the page must get a reply
        log('auth-error', { kind });
        return signInIncomplete();
      }
    }
    return done({ done: true, signOutReady: reason === HandoverReason.SignOut, handover: null });
  }

  /** The dialog that is open, and the account that it is about. */
  function openDialog(): { readonly open: OpenHandover; readonly core: SessionCore } | null {
    const open = handover.current();
    const core = accounts.core();
    return open && core ? { open, core } : null;
  }

  async function upload(): Promise<RouterReply> {
    const dialog = openDialog();
    if (!dialog) return refuse('Nothing is waiting.', HandoverRefusal.None);
    const { open, core } = dialog;
    const stay = (step: HandoverStep) => {
      handover.setStep(step);
      return done({ done: false, handover: handover.state(core) });
    };
    if (!core.session.isActive()) return stay(HandoverStep.SignInAsOwner);
    if ((await handover.uploadTry(core)) > 0) return stay(HandoverStep.UploadIncomplete);
    if (open.reason === HandoverReason.BusinessSwitch) {
      handover.finish();
      return done({ done: true, handover: null });
    }
    const next = await continueAfter(open);
    return next.ok ? { ...next, meta: { ...next.meta, handoverDone: true } } : next;
  }

  async function discardCommit({
    token,
    exportFile,
  }: {
    readonly token?: unknown;
    readonly exportFile?: unknown;
  }): Promise<DiscardReply> {
    const dialog = openDialog();
    if (!dialog) return NO_HANDOVER;
    const { open, core } = dialog;
    const result = handover.commitDiscard(core, {
      token,
      exportFile: typeof exportFile === 'string' ? exportFile : null,
      allowed: discardAllowed(open, core),
    });
    return result.ok ? { ...result, next: await continueAfter(open) } : result;
  }

  const calls: HandoverCalls = {
    state(options) {
      const core = accounts.core();
      if (!core) return null;
      const isAskedFor = options?.open === 'signOut' && !handover.current() && accounts.unsent() > 0;
      return isAskedFor ? openForSignOut(core) : handover.state(core);
    },
    cancel: () => handover.cancel(),
    upload: () => inTurn(upload),
    exportDoc() {
      const core = accounts.core();
      return core ? handover.exportDoc(core) : { ok: false, code: HandoverRefusal.NoRows };
    },
    discardPrepare(options) {
      const dialog = openDialog();
      if (!dialog) return NO_HANDOVER;
      const { open, core } = dialog;
      return handover.prepareDiscard(core, { confirmed: options?.confirmed === true, allowed: discardAllowed(open, core) });
    },
    discardCommit: (options = {}) => inTurn(() => discardCommit(options)),
  };
  return Object.freeze({ signOutCall, calls: Object.freeze(calls) });
}

/** A session that the server ended can never discard. */
function signOutMayDiscard(core: SessionCore): boolean {
  return core.session.isActive() && mayDiscardOnSignOut(core.session.get(), openRowsOf(core));
}

function signedOutData(message: string) {
  return { code: 0, message };
}

function signedOut(message: string): OkReply {
  return done(signedOutData(message));
}

function done(data: unknown): OkReply {
  return { ok: true, data, meta: { source: 'local' } };
}
