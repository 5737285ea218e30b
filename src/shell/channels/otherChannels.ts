// Answers the messages of pages that are not requests: the storage of the open account, printing, the choice at a sign-out, and
// updates. A page that starts waits for its storage, so that is answered from memory, whatever the data worker is doing.

import { DesktopChannel, HandoverChannel, IpcChannel } from '../../contracts/channels.ts';
import type { UpdateStatus } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { RpcType } from '../../core/rpc.ts';
import type { Messages, Printing } from '../../platform/index.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';
import {
  aboutInfoOf,
  checkNowReplyOf,
  cleanUpdateStatus,
  MainRpc,
  validateKvDelta,
  validatePrintJob,
  validVersion,
} from '../checks/pageMessages.ts';
import type { HandoverMain } from '../handover.ts';
import type { MainPrinting } from '../mainPrinting.ts';
import type { ActionReply, UpdateActions } from '../updates/updateActions.ts';
import type { UpdateRelay } from '../updates/updateRelay.ts';
import type { Updater } from '../updates/updater.ts';
import type { WorkerLink } from '../worker/workerLink.ts';
import { type AnswerCalls, trusted } from './trustedCalls.ts';

export interface StorageChannelsDeps {
  readonly messages: Pick<Messages, 'load' | 'receive'>;
  readonly storage: WorkerLink['storage'];
  readonly log: Log;
}

export interface PrintChannelsDeps {
  readonly answerCalls: AnswerCalls;
  readonly printing: () => MainPrinting | null;
  readonly systemPrinters: Printing['printers'];
}

export interface HandoverChannelsDeps {
  readonly answerCalls: AnswerCalls;
  readonly handover: HandoverMain;
  readonly storage: WorkerLink['storage'];
}

export interface UpdateChannelsDeps {
  readonly answerCalls: AnswerCalls;
  readonly call: WorkerLink['call'];
  readonly online: () => boolean;
  readonly relay: UpdateRelay;
  readonly actions: UpdateActions;
  readonly updater: () => Updater | null;
  readonly version: string;
  readonly profile: { readonly name: string; readonly bundled?: boolean };
}

const ANSWER_MS = 5_000;
const CHECK_MS = 20_000;
const TITLE_LENGTH = 120; // characters
const NOTES = 30;
const NOTE_LENGTH = 300; // characters

export function serveSyncChannels(answerCalls: AnswerCalls, call: WorkerLink['call']): void {
  answerCalls(IpcChannel.DSK_SYNC_NOW, () => call(RpcType.SyncNow));
  answerCalls(IpcChannel.DSK_INFO, () => call(RpcType.Info));
}

export function serveStorageChannels({ messages, storage, log }: StorageChannelsDeps): void {
  messages.load(IpcChannel.DSK_KV_LOAD, (from) => JSON.stringify(trusted(from) ? storage.forPage() : {}));
  messages.receive(IpcChannel.DSK_KV_WRITE, (delta, from) => {
    if (!trusted(from)) return;
    const checked = validateKvDelta(delta, storage.snapshot());
    if (checked.ok) storage.write(checked.delta);
    else log('kv-write-refused', { reason: checked.reason });
  });
}

export function servePrintChannels({ answerCalls, printing, systemPrinters }: PrintChannelsDeps): void {
  answerCalls(DesktopChannel.PRINT_PRINTERS, () => printing()?.printers() ?? systemPrinters().catch(() => []));

  answerCalls(DesktopChannel.PRINT_JOB, async (message) => {
    const checked = validatePrintJob(message);
    if (!checked.ok) return refusal(`PRINT_${checked.reason}`, 'This print job is not allowed.');
    const bridge = printing();
    if (!bridge) return refusal('PRINT_NOT_READY', 'Printing is not set up on this computer yet.');
    try {
      return await bridge.print(checked.job);
    } catch (error) {
      const text = error instanceof Error ? error.message : '';
      return refusal('PRINT_FAILED', text || 'The printer did not answer.');
    }
  });
}

const refusal = (code: string, message: string) => ({ ok: false, code, message });

export function serveHandoverChannels({ answerCalls, handover, storage }: HandoverChannelsDeps): void {
  /** The sign-in that was waiting may have opened another account, whose storage must be loaded before the answer. */
  async function withItsStorage<T>(answer: T, reply: unknown): Promise<T> {
    const meta = isRecord(reply) && reply.ok === true ? reply.meta : null;
    if (isRecord(meta) && meta.accountChanged === true) await storage.accountLoaded();
    return answer;
  }

  answerCalls(HandoverChannel.STATE, (asked) => handover.state(asked));
  answerCalls(HandoverChannel.CANCEL, () => handover.cancel());
  answerCalls(HandoverChannel.EXPORT, () => handover.exportCopy());
  answerCalls(HandoverChannel.UPLOAD, async () => {
    const answer = await handover.upload();
    return withItsStorage(answer, answer);
  });
  answerCalls(HandoverChannel.DISCARD, async () => {
    const answer = await handover.discard();
    return withItsStorage(answer, answer.next);
  });
}

export function serveUpdateChannels(deps: UpdateChannelsDeps): void {
  const { answerCalls, call, online, relay, actions, updater, version, profile } = deps;
  /** A failed call counts as no answer. */
  const ask = (type: string, payload: unknown, timeoutMs: number) => call(type, payload, { timeoutMs }).catch(() => null);

  async function check(): Promise<UpdateStatus | null> {
    if (!online()) return relay.last();
    const status = cleanUpdateStatus(await ask(MainRpc.UpdateCheck, { manual: true }, CHECK_MS));
    relay.publishUpdate(status);
    return status ?? relay.last();
  }

  async function lastStatus(): Promise<UpdateStatus | null> {
    const known = relay.last();
    if (known) return known;
    const status = cleanUpdateStatus(await ask(MainRpc.UpdateGet, undefined, ANSWER_MS));
    if (status) relay.keep(status);
    return status;
  }

  async function markSeen(wanted: unknown): Promise<unknown> {
    const seen = validVersion(wanted);
    if (seen === null) return { ok: false };
    return (await ask(MainRpc.UpdateSeen, { version: seen }, ANSWER_MS)) ?? { ok: false };
  }

  const download = (): Promise<ActionReply> =>
    updater()?.plan.enabled ? actions.installUpdate('user') : actions.openUpdateDownload();

  answerCalls(DesktopChannel.UPDATE_CHECK, check);
  answerCalls(DesktopChannel.UPDATE_GET, lastStatus);
  answerCalls(DesktopChannel.UPDATE_WHATS_NEW, async (wanted) =>
    notesOf(await ask(MainRpc.UpdateWhatsNew, { version: validVersion(wanted) }, ANSWER_MS)),
  );
  answerCalls(DesktopChannel.UPDATE_SEEN, markSeen);
  answerCalls(DesktopChannel.UPDATE_DOWNLOAD, download);
  answerCalls(DesktopChannel.UPDATE_ABOUT, () => aboutInfoOf(version, profile.name, profile.bundled));
  answerCalls(DesktopChannel.UPDATE_CHECK_NOW, async () => {
    const outcome = await actions.runManualCheck().catch(() => ({ offline: false, reply: { kind: 'failed' } }));
    return checkNowReplyOf(outcome, version);
  });
}

function notesOf(answer: unknown): JsonRecord | null {
  if (!isRecord(answer)) return null;
  const { version, title, notes } = answer;
  const texts: unknown[] = Array.isArray(notes) ? notes : [];
  return {
    version: validVersion(version),
    title: typeof title === 'string' ? title.slice(0, TITLE_LENGTH) : null,
    notes: texts
      .filter((note) => typeof note === 'string')
      .slice(0, NOTES)
      .map((note) => note.slice(0, NOTE_LENGTH)),
  };
}
