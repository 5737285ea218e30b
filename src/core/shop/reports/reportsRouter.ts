// The layer in front of the router for dashboard, reports and receipts. A live server checks permissions itself; only answers
// made on this computer, offline or from a stored reply, are checked here.

import type { Clock } from '../../../contracts/clock.ts';
import {
  ApiErrorType,
  type DesktopRequest,
  type ErrorReply,
  makeApiErrorShape,
  type RouterReply,
} from '../../../contracts/requests.ts';
import { type Session, SessionState } from '../../../contracts/session.ts';
import { isAllowedUrl } from '../../../rules/routes/allowedUrl.ts';
import { businessError, isSuccess, NO_DATA_FOUND, ok } from '../../../rules/routes/replies.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { holdsAny } from '../../../rules/session/permissions.ts';
import { matchReportRule, type ReportMatch, RuleKind } from '../../../rules/shop/reports/reportRules.ts';
import { isRecord, recordOf } from '../../../rules/values.ts';
import { noteLoss, quietly } from '../../quietly.ts';
import { moneyDecimalsOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import type { Router } from '../../routes/router.ts';
import { forbidden } from '../../routes/routerReplies.ts';
import { createReceiptsList, type ReceiptsList } from '../receipts/receiptsLists.ts';
import { applyLocalRules, localReceipt } from './localReceipts.ts';
import { notUploadedOf, withStrip } from './notUploaded.ts';

export interface ReportsRouterDeps
  extends Pick<HandlerDeps, 'repo' | 'idMap' | 'outbox' | 'openOutbox' | 'openHeads' | 'moneyDecimals'> {
  /** The trusted clock. */
  readonly clock: Clock;
  readonly session: () => Session | null | undefined;
  /** Whether the server may be tried now; always, when left out. */
  readonly isOnline?: () => boolean;
  /** Returns the function that finds the business day of a time, or nothing while the shop's time zone is unknown. */
  readonly toBusinessDate?: () => ((ms: number) => string) | null | undefined;
}

const REQUIRED = ['repo', 'idMap', 'outbox', 'clock', 'session'] as const satisfies readonly (keyof ReportsRouterDeps)[];

/** Errors that don't come from a decision of the server. */
const UNDECIDED: readonly ApiErrorType[] = [ApiErrorType.NEEDS_INTERNET, ApiErrorType.REAUTH_REQUIRED, ApiErrorType.SERVER_BUSY];

const localError = (): ErrorReply => ({
  ok: false,
  error: makeApiErrorShape(RouterText.LOCAL_FAILED, ApiErrorType.API_ERROR, { code: 'LOCAL_ERROR' }),
});

/** Whether an answer was made on this computer. */
export function servedLocally(reply: RouterReply | null | undefined): boolean {
  if (!reply) return true;
  return reply.ok ? reply.meta?.source !== 'network' : UNDECIDED.includes(reply.error.type);
}

/** Replaces the offline message about changing the setup, since a report only reads. */
function inWordsOfRead(reply: RouterReply): RouterReply {
  if (reply.ok || reply.error.type !== ApiErrorType.NEEDS_INTERNET) return reply;
  if (reply.error.message !== RouterText.NEEDS_INTERNET_WRITE) return reply;
  return { ok: false, error: { ...reply.error, message: RouterText.NEEDS_INTERNET } };
}

export function createReportsRouter(base: Router, deps: ReportsRouterDeps): Router {
  if (typeof base?.handle !== 'function') throw new TypeError('createReportsRouter: base router is required');
  for (const name of REQUIRED) if (!deps[name]) throw new TypeError(`createReportsRouter: ${name} is required`);
  const { repo, idMap, openOutbox, moneyDecimals, clock } = deps;

  /** Empty when the outbox can't be read, so that the bills are still shown. */
  const openHeads: HandlerDeps['openHeads'] = (filter) => quietly(() => deps.openHeads(filter)) ?? [];

  /** The receipts list without its indexed reads, for when they have failed. */
  function plainList({ url, data }: DesktopRequest, session: Session): ReceiptsList {
    const toBusinessDate = quietly(() => deps.toBusinessDate?.()) ?? undefined;
    const listFor = createReceiptsList({ repo, idMap, openHeads, moneyDecimals, toBusinessDate }, /listPL/i.test(url));
    return listFor({ body: data, session, clock });
  }

  function mustAnswerHere(session: Session): boolean {
    const isOnline = deps.isOnline === undefined || quietly(deps.isOnline) === true;
    return !isOnline || session.state !== SessionState.Active;
  }

  async function billDetail(request: DesktopRequest, { rule, params }: ReportMatch, session: Session): Promise<RouterReply> {
    const id = Number(params.id);
    const isAllowed = holdsAny(session, rule.permission);
    const refusal = forbidden(rule.permission[0] ?? null);
    if (!isAllowed && (id < 0 || mustAnswerHere(session))) return refusal;
    const reply = await base.handle(request);
    if (reply.ok ? isSuccess(reply.data) : !servedLocally(reply)) return reply;
    if (!isAllowed) return refusal;
    const envelope = localReceipt({ repo, idMap, openHeads, now: clock.now }, session.businessId, id);
    if (envelope) return ok(envelope);
    return id < 0 && !reply.ok ? businessError(NO_DATA_FOUND) : reply;
  }

  function receiptsPage(request: DesktopRequest, session: Session, reply: RouterReply): RouterReply {
    const isLocal = servedLocally(reply);
    if (!reply.ok) return isLocal ? plainList(request, session).fallback() : reply;
    const info = recordOf(isRecord(reply.data) && reply.data.info);
    const page = 'desktopUnsent' in info ? reply : plainList(request, session).merge(reply);
    return isLocal && page.ok ? { ...page, data: applyLocalRules(session, page.data) } : page;
  }

  function withUnsentFigures(reply: RouterReply, { businessId }: Session): RouterReply {
    const marked = withStrip(reply, notUploadedOf(openOutbox, businessId, moneyDecimalsOf(deps)));
    if (!marked.ok) return marked;
    return { ...marked, meta: { ...(marked.meta ?? { source: 'network' }), stripChecked: true } };
  }

  async function report(request: DesktopRequest, { rule }: ReportMatch, session: Session): Promise<RouterReply> {
    const isAllowed = holdsAny(session, rule.permission);
    const refusal = forbidden(rule.permission[0] ?? null);
    if (!isAllowed && mustAnswerHere(session)) return refusal;
    const reply = await base.handle(request);
    if (!isAllowed && servedLocally(reply)) return refusal;
    if (rule.kind === RuleKind.Receipts) return receiptsPage(request, session, reply);
    const answer = inWordsOfRead(reply);
    return rule.strip ? withUnsentFigures(answer, session) : answer;
  }

  async function handle(request: DesktopRequest): Promise<RouterReply> {
    if (!isAllowedUrl(request?.url)) return base.handle(request);
    try {
      const match = matchReportRule(request.method || 'GET', request.url);
      const session = match && quietly(deps.session);
      if (!match || !session) return await base.handle(request);
      return await (match.rule.kind === RuleKind.Receipt ? billDetail : report)(request, match, session);
    } catch (error) {
      noteLoss(error);
      return localError();
    }
  }

  return Object.freeze({ handle });
}
