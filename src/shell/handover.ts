// When items are not uploaded at a sign-out or a change of account, the page asks what to do with them. The page never gets the
// document with these items, nor the token that allows deleting them: the main process writes the document to a file that the
// user chooses, and returns the token to the data worker. Nothing is deleted before its copy is written.

import type { DiscardReply, SavedCopyReply } from '../contracts/desktopBridge.ts';
import { SessionRpcType } from '../core/session/sessionProtocol.ts';
import type { PageWindow } from '../platform/index.ts';
import { isRecord, type JsonRecord, recordOf } from '../rules/values.ts';
import { isRouterReply } from './checks/routerReply.ts';
import { type SaveContext, type SaveResult, saveDoc } from './syncProblems/saveDoc.ts';

export interface HandoverMainDeps extends Omit<SaveContext, 'window'> {
  readonly callWorker: (type: string, payload: JsonRecord) => Promise<unknown>;
  readonly getWindow: () => PageWindow | null;
}

export interface HandoverMain {
  /** `asked` is what the page sent. */
  state(asked?: unknown): Promise<unknown>;
  upload(): Promise<unknown>;
  cancel(): Promise<unknown>;
  exportCopy(): Promise<SavedCopyReply>;
  discard(): Promise<DiscardReply>;
}

export const HANDOVER_CALL_MS = 60_000; // includes an attempt to upload, which takes up to 20 s

const codeOf = (answer: JsonRecord, otherwise: string) => (typeof answer.code === 'string' ? answer.code : otherwise);
const countOf = (value: unknown) => (typeof value === 'number' ? value : 0);

function withoutSecrets(answer: unknown): unknown {
  if (!isRecord(answer)) return answer ?? null;
  const { doc: _doc, token: _token, ...rest } = answer;
  return rest;
}

export function createHandoverMain({ callWorker, getWindow, ...saving }: HandoverMainDeps): HandoverMain {
  const save = (doc: unknown, name: string, title: string): Promise<SaveResult> =>
    saveDoc({ ...saving, window: getWindow() }, doc, name, title);

  /** A path that can't exist counts as cancelled too. */
  const notSaved = ({ reply }: SaveResult & { readonly ok: false }) =>
    reply.error.code === 'NOT_SAVED' ? { cancelled: true } : { code: reply.error.code ?? 'SAVE_FAILED' };

  return Object.freeze<HandoverMain>({
    state: async (asked) => {
      const wanted = isRecord(asked) && asked.open === 'signOut' ? { open: 'signOut' } : {};
      return withoutSecrets(await callWorker(SessionRpcType.HandoverState, wanted));
    },
    upload: async () => withoutSecrets(await callWorker(SessionRpcType.HandoverUpload, {})),
    cancel: async () => withoutSecrets(await callWorker(SessionRpcType.HandoverCancel, {})),

    async exportCopy() {
      const answer = recordOf(await callWorker(SessionRpcType.HandoverExport, {}));
      const { doc, fileName, count } = answer;
      if (answer.ok !== true || !doc || typeof fileName !== 'string') {
        return { ok: false, saved: false, code: codeOf(answer, 'EXPORT_FAILED') };
      }
      const saved = await save(doc, fileName, 'Save a copy of the unsent items');
      if (!saved.ok) return { ok: false, saved: false, ...notSaved(saved) };
      return { ok: true, saved: true, fileName: saved.fileName, count: countOf(count) };
    },

    async discard() {
      const prepared = recordOf(await callWorker(SessionRpcType.HandoverDiscardPrepare, { confirmed: true }));
      const { doc, fileName, token } = prepared;
      if (prepared.ok !== true || !doc || typeof fileName !== 'string' || typeof token !== 'string') {
        return { ok: false, code: codeOf(prepared, 'DISCARD_FAILED') };
      }
      const saved = await save(doc, fileName, 'Save a copy before discarding');
      if (!saved.ok) return { ok: false, ...notSaved(saved) };

      const commit = { token, exportFile: saved.fileName };
      const done = recordOf(await callWorker(SessionRpcType.HandoverDiscardCommit, commit));
      if (done.ok !== true) return { ok: false, code: codeOf(done, 'DISCARD_FAILED') };
      return {
        ok: true,
        discarded: countOf(done.discarded),
        next: isRouterReply(done.next) ? done.next : null,
        fileName: saved.fileName,
      };
    },
  });
}
