// Sends one outbox row to the server and turns the answer into an outcome. The body was stored in the server's form when the
// record was made; only ids that became known since, and values that must be fresh, are put in here.

import {
  EntityType,
  type OutboxRow,
  type SendContext,
  type Sender,
  type SendTimeResolver,
  SyncClass,
} from '../../../contracts/outbox.ts';
import { type ApiAnswer, NetworkError, Purpose, type Transport, type TransportRequest } from '../../../contracts/transport.ts';
import { isRecord } from '../../../rules/values.ts';
import { errorTextOf } from '../../errorCode.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import { noteLoss } from '../../quietly.ts';
import { isOpenStatus } from '../rowRules.ts';
import { classifyAnswer, type Outcome } from './answers.ts';
import { orderUpload, refundUpload } from './bills.ts';
import { customerUpload } from './customers.ts';
import { ledgerUpload } from './ledger.ts';
import { cashUpload, orderCodeUpload, shiftUpload } from './register.ts';
import { type RowCall, type RowUpload, UnreadablePayload, unreadable, unsupported } from './upload.ts';

export interface SenderDeps {
  readonly transport: Transport & { readonly lastReachedAt?: () => number | null };
  /** Used when the context has none. */
  readonly resolver: SendTimeResolver;
  /** Pause before a request that got a 401 is sent once more; needs `sleep`. Off by default, as the transport does so itself. */
  readonly retryUnauthorizedAfterMs?: number;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly moneyDecimals: () => number;
}

export interface UploadSender extends Sender {
  send(row: OutboxRow, context: SendContext): Promise<Outcome>;
  /** False while a row is still open that will bring a server id which this one needs. */
  isReady(row: OutboxRow, context: SendContext): boolean;
  /** Monotonic time at which a probe last reached the server; null when none is known. */
  serverReachedAt(): number | null;
}

const UPLOADS: Readonly<Record<EntityType, RowUpload>> = Object.freeze({
  [EntityType.Customer]: customerUpload,
  [EntityType.Shift]: shiftUpload,
  [EntityType.Order]: orderUpload,
  [EntityType.Cash]: cashUpload,
  [EntityType.Refund]: refundUpload,
  [EntityType.Ledger]: ledgerUpload,
  [EntityType.OnlineOrderUsed]: orderCodeUpload,
});

const CONNECTION_BROKE: ApiAnswer = failedAnswer(NetworkError.Reset, 'TRANSPORT_ERROR');

function isLone401({ networkError, code, httpStatus }: ApiAnswer): boolean {
  return networkError === null && (code === 401 || (code === null && httpStatus === 401));
}

export function createSender(deps: SenderDeps): UploadSender {
  const { transport, sleep, retryUnauthorizedAfterMs = 0, moneyDecimals } = deps;
  if (typeof transport?.send !== 'function') throw new TypeError('createSender needs a transport');

  async function ask(request: TransportRequest): Promise<ApiAnswer> {
    try {
      const answer = await transport.send(request);
      return isRecord(answer) ? answer : CONNECTION_BROKE;
    } catch (error) {
      noteLoss(error);
      return CONNECTION_BROKE;
    }
  }

  const exchange: RowCall['exchange'] = async (method, path, body) => {
    const request: TransportRequest = { method, path, body, purpose: Purpose.Push };
    let answer = await ask(request);
    if (sleep && retryUnauthorizedAfterMs > 0 && isLone401(answer)) {
      await sleep(retryUnauthorizedAfterMs);
      answer = await ask(request);
    }
    return { outcome: classifyAnswer(answer), details: answer.details, raw: answer.raw };
  };

  function callOf(row: OutboxRow, context: SendContext): RowCall {
    return {
      row,
      resolver: context.resolver ?? deps.resolver,
      isOpen: (entityType, uuid, op) =>
        (context.openRowsOfUuid?.(uuid) ?? []).some(
          (other) => other.entityType === entityType && other.op === op && isOpenStatus(other.status),
        ),
      exchange,
      moneyDecimals,
    };
  }

  return Object.freeze({
    async send(row, context) {
      try {
        const upload = UPLOADS[row.entityType];
        return upload ? await upload.send(callOf(row, context)) : unsupported(row);
      } catch (error) {
        if (error instanceof UnreadablePayload) return unreadable(error.message);
        return { cls: SyncClass.Transient, message: `Send failed: ${errorTextOf(error)}` };
      }
    },

    isReady(row, context) {
      try {
        return UPLOADS[row.entityType]?.isReady?.(callOf(row, context)) ?? true;
      } catch (error) {
        if (error instanceof UnreadablePayload) return true; // the send then parks the row
        throw error;
      }
    },

    serverReachedAt() {
      try {
        return transport.lastReachedAt?.() ?? null;
      } catch (error) {
        noteLoss(error);
        return null;
      }
    },
  } satisfies UploadSender);
}
