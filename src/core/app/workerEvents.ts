// What the data worker says without being asked. Every part of it logs through here, so that each line reaches the main process's
// log file.

import type { Log } from '../../contracts/log.ts';
import { UploadReason } from '../../contracts/syncProblems.ts';
import { isRecord } from '../../rules/values.ts';
import { quietly } from '../quietly.ts';
import { RpcEvent } from '../rpc.ts';
import { ReasonText } from '../syncProblems/items/uploadReason.ts';
import { CoreEvent, type EmitCoreEvent } from './account/coreEvents.ts';

export interface WorkerEvents {
  emit(type: string, payload: unknown): void;
  readonly log: Log;
  /** For the events of an open account. */
  readonly forward: EmitCoreEvent;
}

/** The words of the Sync problems list: a bill whose online order was closed or billed meanwhile was saved without it. */
function noticeWithText(notice: unknown): unknown {
  if (!isRecord(notice) || notice.type !== 'onlineOrderUnlinked') return notice;
  const orderNo = notice.orderNo ?? notice.onlineOrderId;
  const isBilled = notice.reason === UploadReason.OnlineOrderBilled;
  const words = ReasonText[isBilled ? UploadReason.OnlineOrderBilled : UploadReason.OnlineOrderClosed];
  return { ...notice, text: words(orderNo == null ? null : String(orderNo)) };
}

export function createWorkerEvents(port: { postMessage(message: unknown): void }): WorkerEvents {
  const emit = (type: string, payload: unknown) => port.postMessage({ kind: 'event', type, payload });
  const emitLog = (payload: unknown) => void quietly(() => emit(RpcEvent.Log, payload)); // a line is worth no failure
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
