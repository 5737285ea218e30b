// Sends the data worker's events to the main process. All its parts log through here, so that each line reaches the main
// process's log file.

import type { Log } from '../../contracts/log.ts';
import { UploadReason } from '../../contracts/syncProblems.ts';
import { OnlineOrderLink } from '../../rules/shop/online/onlineOrder.ts';
import { isRecord } from '../../rules/values.ts';
import { quietly } from '../quietly.ts';
import { RpcEvent } from '../rpc.ts';
import { orderWords, ReasonText } from '../syncProblems/items/uploadReason.ts';
import { CoreEvent, type EmitCoreEvent } from './account/coreEvents.ts';

export interface WorkerEvents {
  emit(type: string, payload: unknown): void;
  readonly log: Log;
  /** For the events of an open account. */
  readonly forward: EmitCoreEvent;
}

const { OnlineOrderBilled, OnlineOrderClosed } = UploadReason;

/** The notice for a bill that was saved without the link to its online order. The Sync problems list uses the same words. */
const UNLINKED_TEXT: ReadonlyMap<unknown, (orderNo?: string | null) => string> = new Map([
  [OnlineOrderBilled, ReasonText[OnlineOrderBilled]],
  [OnlineOrderLink.AlreadyBilled, ReasonText[OnlineOrderBilled]],
  [
    OnlineOrderLink.NoPermission,
    (orderNo) =>
      `${orderWords(orderNo)}stays open: its bill is saved, but you have no permission to bill online orders. ` +
      'Please tell the owner, so that nobody bills it again.',
  ],
  [OnlineOrderLink.NotFound, (orderNo) => `${orderWords(orderNo)}was not found – bill saved without the order link`],
]);

function noticeWithText(notice: unknown): unknown {
  if (!isRecord(notice) || notice.type !== 'onlineOrderUnlinked') return notice;
  const orderNo = notice.orderNo ?? notice.onlineOrderId;
  const words = UNLINKED_TEXT.get(notice.reason) ?? ReasonText[OnlineOrderClosed];
  return { ...notice, text: words(orderNo == null ? null : String(orderNo)) };
}

export function createWorkerEvents(port: { postMessage(message: unknown): void }): WorkerEvents {
  const emit = (type: string, payload: unknown) => port.postMessage({ kind: 'event', type, payload });
  const emitLog = (payload: unknown) => void quietly(() => emit(RpcEvent.Log, payload)); // a lost log line is no failure
  return Object.freeze<WorkerEvents>({
    emit,
    log: (event, data) => emitLog({ ...data, event }),
    forward(type, payload) {
      if (type === CoreEvent.Log) emitLog(payload);
      else if (type === CoreEvent.Notice) emit(type, noticeWithText(payload));
      else emit(type, payload);
    },
  });
}
