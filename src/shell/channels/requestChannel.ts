// Answers every request of a page: it is checked here and passed to the data worker. Around that, the main process asks before
// data is thrown away, tells printing of a sale, and holds a sign-in's answer until the new account's storage is loaded. None of
// this changes an answer, and apart from questions and sign-ins, none delays one.

import { promises } from 'node:fs';
import { IpcChannel } from '../../contracts/channels.ts';
import { type DesktopRequest, type RouterReply, WORKER_RESTARTING } from '../../contracts/requests.ts';
import { errorCodeOf } from '../../core/errorCode.ts';
import { quietly } from '../../core/quietly.ts';
import { RpcErrorCode, RpcType } from '../../core/rpc.ts';
import type { PageWindow, Sender } from '../../platform/index.ts';
import { routeOf } from '../../rules/routes/routeTable.ts';
import type { AppDialogs } from '../appDialogs.ts';
import { checkPageRequest } from '../checks/pageRequest.ts';
import { isRouterReply } from '../checks/routerReply.ts';
import type { MainPrinting } from '../mainPrinting.ts';
import { runMainAction } from '../syncProblems/mainActions.ts';
import { failure } from '../syncProblems/saveDoc.ts';
import type { WorkerLink } from '../worker/workerLink.ts';
import type { AnswerCalls } from './trustedCalls.ts';

export interface RequestChannelDeps {
  readonly answerCalls: AnswerCalls;
  readonly call: WorkerLink['call'];
  readonly storage: Pick<WorkerLink['storage'], 'accountLoaded'>;
  readonly dialogs: Pick<AppDialogs, 'box' | 'save'>;
  readonly appWindow: () => PageWindow | null;
  /** The folder in which the box for saving an export opens. */
  readonly exportDir: string;
  readonly printing: () => MainPrinting | null;
  readonly offerUpdate: () => Promise<void>;
  /** Called after every reply, because the server may have started a payment on a page of its own. */
  readonly rememberPayment: (request: DesktopRequest, reply: RouterReply) => void;
}

export const WORKER_RESTART_TEXT = 'Sync was restarting. Check Receipts before you take this bill again: a saved bill is there.';
const CONTINUE = 1;

const isShiftClose = ({ method, url }: DesktopRequest) => routeOf(method, url)?.handler === 'shiftClose';

export function serveRequestChannel(deps: RequestChannelDeps): void {
  const { answerCalls, call, storage, dialogs, appWindow, exportDir, printing, offerUpdate, rememberPayment } = deps;

  async function ask(req: DesktopRequest, confirmed: boolean): Promise<RouterReply> {
    const answer = await call(RpcType.Request, { req, confirmed });
    if (!isRouterReply(answer)) throw new Error('The data worker gave no answer.');
    return answer;
  }

  async function forward(req: DesktopRequest, confirmed: boolean): Promise<RouterReply> {
    try {
      return await ask(req, confirmed);
    } catch (error) {
      if (errorCodeOf(error) !== RpcErrorCode.Closed) throw error;
      return failure(WORKER_RESTART_TEXT, WORKER_RESTARTING);
    }
  }

  async function answer(message: unknown, from: Sender): Promise<RouterReply> {
    const checked = checkPageRequest(message);
    if (!checked.ok) return failure('This request is not allowed.', `IPC_${checked.reason}`);
    const { value, destructive } = checked;
    if (destructive) {
      const window = from.window.gone ? appWindow() : from.window;
      const choices = { buttons: ['Cancel', 'Continue'], defaultId: 0, cancelId: 0 };
      const choice = await dialogs.box(window, { type: 'warning', message: destructive.confirm, ...choices });
      if (choice !== CONTINUE) return failure('Cancelled.', 'NOT_CONFIRMED');
      const callWorker = (request: DesktopRequest) => ask(request, true).catch(() => null);
      const done = await runMainAction(destructive, { value, callWorker, dialogs, window, fs: promises, exportDir });
      if (done) return done;
    }

    quietly(() => printing()?.beforeRequest(value));
    const reply = await forward(value, destructive !== null);
    quietly(() => printing()?.afterRequest(value, reply));
    if (reply.ok && reply.meta?.accountChanged === true) await storage.accountLoaded();
    if (reply.ok && isShiftClose(value)) offerUpdate().catch(() => {}); // when this fails, the shift is closed anyway
    quietly(() => rememberPayment(value, reply));
    return reply;
  }

  answerCalls(IpcChannel.DSK_REQUEST, answer);
}
