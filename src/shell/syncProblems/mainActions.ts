// The two requests of the Sync problems page that write a file. The data worker makes the document, and the main process saves
// it. The page gets only the file's name, never the document or the token that allows a discard. Nothing is discarded before its
// copy is really written.

import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { SyncProblemsUrl } from '../../contracts/syncProblems.ts';
import type { DestructiveAction } from '../../rules/routes/pageRequests.ts';
import { isRecord } from '../../rules/values.ts';
import { failure, type SaveContext, saveDoc } from './saveDoc.ts';

export interface MainActionContext extends SaveContext {
  /** The page's request as it was checked; the user has confirmed it. */
  readonly value: DesktopRequest;
  /** Sends a request to the data worker, marked as confirmed by the user. */
  readonly callWorker: (request: DesktopRequest) => Promise<RouterReply | null | undefined>;
}

const countOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);

export async function runExport(context: MainActionContext): Promise<RouterReply> {
  const answer = await context.callWorker(context.value);
  if (answer && !answer.ok) return answer;
  const { doc, fileName } = isRecord(answer?.data) ? answer.data : {};
  if (!isRecord(doc) || typeof fileName !== 'string') return failure('The list could not be read.', 'EXPORT_FAILED');
  const saved = await saveDoc(context, doc, fileName, 'Save sync problems');
  if (!saved.ok) return saved.reply;
  return { ok: true, data: { saved: true, fileName: saved.fileName, count: countOf(doc.count) } };
}

export async function runDiscard(context: MainActionContext): Promise<RouterReply> {
  const { value, callWorker } = context;
  if (isRecord(value.data) && 'commitToken' in value.data) {
    return failure('This request is not allowed.', 'IPC_COMMIT_FROM_RENDERER');
  }
  const nothingDone = failure('Nothing was discarded.', 'DISCARD_FAILED');
  const prepared = await callWorker(value);
  if (prepared && !prepared.ok) return prepared;
  const { doc, fileName, token } = isRecord(prepared?.data) ? prepared.data : {};
  if (!isRecord(doc) || typeof fileName !== 'string' || typeof token !== 'string') return nothingDone;

  const saved = await saveDoc(context, doc, fileName, 'Save a copy before discarding');
  if (!saved.ok) return saved.reply;

  const data = { commitToken: token, exportFile: saved.fileName };
  const done = await callWorker({ method: 'POST', url: SyncProblemsUrl.Discard, data });
  if (!done) return nothingDone;
  if (!done.ok) return done;
  const discarded = isRecord(done.data) ? countOf(done.data.discarded) : 0;
  return { ok: true, data: { discarded, fileName: saved.fileName } };
}

const MAIN_ACTIONS: Readonly<Record<string, (context: MainActionContext) => Promise<RouterReply>>> = Object.freeze({
  exportSyncProblems: runExport,
  discardUnsent: runDiscard,
});

/** Null for every other request: it goes to the data worker as usual. */
export async function runMainAction(
  action: Pick<DestructiveAction, 'action'> | null,
  context: MainActionContext,
): Promise<RouterReply | null> {
  const run = action && Object.hasOwn(MAIN_ACTIONS, action.action) ? MAIN_ACTIONS[action.action] : undefined;
  return run ? run(context) : null;
}
