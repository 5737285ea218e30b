// Sends the bills that can't wait in the outbox: those paid with points, and refunds of sales that only the server may judge.
// They belong to the open shift like all others, and are stored here as soon as the server has them, as if they had been uploaded
// at that moment: otherwise the drawer, the customer's account and the stock would be wrong once the internet is gone.

import { setTimeout as wait } from 'node:timers/promises';
import type { Clock } from '../../../contracts/clock.ts';
import { Entity, type EntityRow } from '../../../contracts/entities.ts';
import { type Delivery, EntityType, type NewOutboxRow, Op, OutboxStatus, SyncClass } from '../../../contracts/outbox.ts';
import type { BillBody, BillRecord, CloudBill, RefundRequest } from '../../../contracts/records.ts';
import type { Session } from '../../../contracts/session.ts';
import { type ApiAnswer, NetworkError, Purpose, type Transport } from '../../../contracts/transport.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { PAYMENT_TYPE_ID_LOYALTY, STATUS_SALE } from '../../../rules/shop/billing/billBody.ts';
import { paymentsOf } from '../../../rules/shop/billing/billParts.ts';
import { totalOf } from '../../../rules/shop/billing/linePricing.ts';
import { isRecord, isUuid, numberOf, parse, parseRecord, recordsOf, text, utcMsOf, utcStamp } from '../../../rules/values.ts';
import { failedAnswer } from '../../net/apiAnswer.ts';
import { lost, noteLoss, quietly } from '../../quietly.ts';
import { openShiftOf, uploadTimeOf } from '../../routes/handlerFrame.ts';
import type { HandlerDeps } from '../../routes/handlerTypes.ts';
import type { StraightBills } from '../../routes/networkPath.ts';
import { isUnknownOutcome } from '../../routes/unknownWriteGuard.ts';
import { savedBillReply } from '../../shop/billing/orderCreate.ts';
import { firstSentAt, sentStraightKey, storedSaleOf } from '../../shop/billing/storedSale.ts';
import { forgetServerShiftFigures } from '../../shop/shifts/serverShift.ts';
import { createRefusedBefore, isBlocked } from '../drain/planner.ts';
import { copyJsonOf } from '../receipts/copyJson.ts';
import type { ServerReceiptStore } from '../receipts/receiptStore.ts';
import { classifyAnswer } from '../uploads/answers.ts';
import { billOf, refundDelivery, saleDelivery } from '../uploads/bills.ts';
import { realId } from '../uploads/upload.ts';

export interface StraightBillsDeps {
  readonly transport: Transport;
  readonly clock: Pick<Clock, 'now'>;
  /** Wakes the uploads. */
  readonly nudge?: () => void;
  readonly requestFullPull?: () => void;
  readonly keepCopies?: ServerReceiptStore['save'];
  readonly sleep?: (ms: number) => Promise<unknown>;
}

const NEWEST_BILLS = 100;
const RECEIPT_WAIT_MS = 2_000; // the customer is waiting; after this, the receipt is printed without invoice number and points
/** Pauses before each search for a bill whose answer got lost: a line that loses an answer is often gone for minutes. */
const LOOKS_MS = [0, 10_000, 60_000, 300_000];
const DAY_LENGTH = 'YYYY-MM-DD'.length;

/** Marks a bill that was sent more than once with different payments or goods. */
const TWO_WAYS = 'changed';

type Asked = 'first' | 'again' | 'otherwise';

/** Nothing was saved; the cashier is to try again in a moment. */
const BUSY: ApiAnswer = Object.freeze({ ...failedAnswer(NetworkError.Offline), networkError: null, httpStatus: 503 });
/** Nothing was saved, and trying again won't help: a person has to see to an earlier shift that the server refuses. */
const REFUSED_BEFORE: ApiAnswer = Object.freeze({ ...BUSY, raw: { message: RouterText.REGISTER_REFUSED } });

const isSale = ({ status }: BillBody) => numberOf(status) === STATUS_SALE;

export function createStraightBills(deps: HandlerDeps, straight: StraightBillsDeps): StraightBills {
  const { transport, clock, nudge, requestFullPull, keepCopies, sleep = (ms) => wait(ms, undefined, { ref: false }) } = straight;
  const { repo, idMap, outbox } = deps;

  /**
   * Creates the open shift on the server while its own upload still waits: otherwise the bill would never belong to a shift. That
   * upload later finds the shift there. Returns the shift's server id, or the answer for the page when the bill can't be sent
   * yet.
   */
  async function bringShift({ uuid, serverId }: EntityRow): Promise<{ readonly id: number | null } | ApiAnswer> {
    const id = realId(serverId ?? idMap.serverIdOf(Entity.Shift, uuid));
    const opening = outbox.rowsOfEntity(uuid).find(({ op, status }) => op === Op.Create && status !== OutboxStatus.Done);
    if (id !== null || !opening) return { id };
    if (isBlocked(opening, outbox.rowsOfEntity)) {
      nudge?.(); // the shift before is still open on the server
      return createRefusedBefore(outbox.rowsOfEntity)(opening) ? REFUSED_BEFORE : BUSY;
    }
    const request = {
      method: 'POST',
      path: '/v3/Shift/Create',
      purpose: Purpose.Online,
      body: parse(opening.payloadJson),
    } as const;
    const answer = await transport.send(request).catch(lost(null));
    if (!answer || answer.networkError) return failedAnswer(NetworkError.Offline);
    switch (classifyAnswer(answer).cls) {
      case SyncClass.Delivered:
      case SyncClass.AlreadyApplied:
        return { id: isRecord(answer.details) ? realId(answer.details.id) : null };
      case SyncClass.Permanent:
      case SyncClass.SessionLost:
        return answer;
      default:
        return BUSY;
    }
  }

  /** Notes what is about to be sent: when its answer gets lost, the bill may still be changed, or paid another way. */
  function noteAsked(uuid: string, { customerUUID, listOrderPayments, listOrderItems, shiftUUID }: BillBody): Asked {
    const goods = recordsOf(listOrderItems).map(({ productUUID, quantity, netPrice }) => [productUUID, quantity, netPrice]);
    const asked = JSON.stringify([customerUUID, listOrderPayments, goods]);
    const firstAt = firstSentAt(deps.kv, uuid);
    const isOther = firstAt !== null && parseRecord(deps.kv.get(sentStraightKey(uuid))).asked !== asked;
    const mark = { at: firstAt ?? clock.now(), asked: isOther ? TWO_WAYS : asked, shiftUUID };
    deps.kv.set(sentStraightKey(uuid), JSON.stringify(mark));
    if (isOther) return 'otherwise';
    return firstAt === null ? 'first' : 'again';
  }

  /**
   * Stores the bill with its upload row. `upload.createdAt` is the time of the server's answer: sums that the server has made
   * since contain the bill already. `delivery` is null when the server may have an older version of the bill, which the upload
   * then changes.
   */
  function store(uuid: string, bill: BillRecord, upload: NewOutboxRow, delivery: Delivery | null): void {
    deps.writeTx(() => {
      repo.putLocal(Entity.SalesOrder, uuid, bill, { businessId: upload.businessId });
      const { id } = outbox.insertIgnore({ ...upload, isMaybeThere: true });
      if (delivery) {
        deps.kv.del(sentStraightKey(uuid));
        outbox.markDelivered(id, delivery, uploadTimeOf(deps, upload.createdAt));
      }
      return { value: null, enqueue: false };
    });
    if (!delivery) nudge?.();
  }

  function bookSale(uuid: string, sent: BillBody, reply: BillRecord | null, session: Session, isOlderThere: boolean): void {
    const { bill, upload } = storedSaleOf({ ...sent, uuid }, session, clock.now());
    const points = paymentsOf(sent).filter(({ paymentTypeId }) => paymentTypeId === PAYMENT_TYPE_ID_LOYALTY);
    const { loyaltyPointUsed = totalOf(points, 'paymentTotal'), loyaltyPointEarned, loyaltyBalance } = billOf(reply ?? {});
    const withPoints = { ...bill, loyaltyPointUsed, loyaltyPointEarned, loyaltyBalance }; // for its receipt
    const delivery = reply ? saleDelivery(sent, reply) : { needsId: true };
    store(uuid, withPoints, upload, isOlderThere ? null : delivery);
  }

  /** Reads the bill back from the server: by its id, or from the bills of its day when the answer was lost. */
  async function billThere(
    uuid: string,
    reply: BillRecord | null,
    { madeAt, timeoutMs }: { readonly madeAt: number; readonly timeoutMs?: number },
  ): Promise<CloudBill> {
    const day = deps.toBusinessDate?.(madeAt) ?? utcStamp(madeAt).slice(0, DAY_LENGTH);
    const answer = await transport.send(
      reply
        ? { method: 'GET', path: `/v3/Sales/Order/Get/${billOf(reply).salesOrderId}`, purpose: Purpose.Online }
        : {
            method: 'POST',
            path: '/v3/Sales/Order/listPL',
            body: { page: 1, pageSize: NEWEST_BILLS, fromDate: day, toDate: day },
            purpose: Purpose.Online,
            ...(timeoutMs !== undefined && { timeoutMs }),
          },
    );
    const { salesOrder, data } = parseRecord(answer.raw);
    const bill = recordsOf(reply ? [salesOrder] : data).find((each) => each.uuid === uuid);
    if (!bill) throw new Error(`A bill was not read back: ${answer.message}`);
    return bill;
  }

  async function bookRefund(
    uuid: string,
    request: RefundRequest,
    reply: BillRecord | null,
    session: Session,
    createdAt = clock.now(),
  ): Promise<void> {
    const refund = await billThere(uuid, reply, { madeAt: createdAt }); // only the server knows its amount and how it was paid out
    const { desktopCopy: _, ...bill } = copyJsonOf(refund, (id) => repo.getByServerId(Entity.Customer, id)?.uuid ?? null);
    const { businessId, userId } = session;
    const shiftUUID = text(request.shiftUUID);
    const upload: NewOutboxRow = {
      entityType: EntityType.Refund,
      entityUuid: uuid,
      op: Op.Create,
      payloadJson: JSON.stringify({ request, localNetPrice: refund.netPrice }),
      dependsOnUuids: [text(request.originalOrderUUID), shiftUUID],
      userId,
      businessId,
      createdAt,
    };
    store(uuid, { ...bill, shiftUUID, userId }, upload, refundDelivery(null, refund));
  }

  /** After a lost answer: drops the server's sums of the shift that may or may not contain the bill. */
  function forgetFigures(uuid: string, sent: BillBody, { businessId }: Session): void {
    const sentAt = isSale(sent) ? firstSentAt(deps.kv, uuid) : 0; // refunds have no such mark: every sum is dropped
    if (sentAt === null) return;
    const since = Math.min(sentAt, utcMsOf(sent.orderedDate)); // on a slow clock, the bill is dated before sums that lack it
    forgetServerShiftFigures(deps, businessId, text(sent.shiftUUID) ?? '', since);
  }

  /** Stores the sale only as a copy of the server's bill, since it may still be paid another way here. */
  async function copySale(uuid: string, sent: BillBody, session: Session): Promise<void> {
    const sale = await billThere(uuid, null, { madeAt: utcMsOf(sent.orderedDate) });
    keepCopies?.([sale], session.businessId);
    forgetFigures(uuid, sent, session);
  }

  /** Searches the server for a bill whose answer got lost, in case nobody presses again: it counts in this till's drawer too. */
  async function lookFor(uuid: string, bringIn: () => Promise<void>): Promise<void> {
    for (const ms of LOOKS_MS) {
      await sleep(ms);
      if (outbox.rowsOfEntity(uuid).length > 0) return; // the cashier has pressed again
      const isBooked = await bringIn().then(() => true, lost(false));
      if (isBooked || ms === 0) requestFullPull?.();
      if (isBooked) return;
    }
  }

  /** After a lost answer, the stock read since may lack the bill's goods already, and they would be taken off twice. */
  function readAnewAfter(booked: Promise<void>): void {
    void booked.catch(lost(undefined)).then(requestFullPull);
  }

  /** The answer for the page when the server had the bill already: the first answer got lost, and the cashier pressed again. */
  function answerOfSaved(answer: ApiAnswer, uuid: string): ApiAnswer {
    const sale = repo.getByUuid(Entity.SalesOrder, uuid);
    const raw = sale ? savedBillReply(deps, sale).data : { code: '0', message: 'Success', salesOrder: { uuid } };
    return { ...answer, ok: true, code: 0, raw };
  }

  /**
   * Stores a bill that the server has taken, and returns the answer for the page. `there`: the sale as read back from the server,
   * when its first answer was lost.
   */
  function book(
    uuid: string,
    sent: BillBody,
    answer: ApiAnswer,
    there: BillRecord | null,
    session: Session,
    asked: Asked,
  ): ApiAnswer {
    const isOther = asked === 'otherwise';
    const { cls } = classifyAnswer(answer);
    const isSaved = cls === SyncClass.AlreadyApplied;
    if (cls !== SyncClass.Delivered && !isSaved) return answer;
    if (outbox.rowsOfEntity(uuid).length === 0) {
      const reply = isRecord(answer.details) && !isSaved ? answer.details : there;
      const wasLost = isSaved || asked !== 'first';
      if (wasLost) forgetFigures(uuid, sent, session);
      const booked = isSale(sent)
        ? Promise.resolve(bookSale(uuid, sent, reply, session, isOther))
        : bookRefund(uuid, sent, reply, session).catch(lost(undefined)); // the customer doesn't wait for it
      if (wasLost) readAnewAfter(booked);
    }
    return isSaved || isOther ? answerOfSaved(answer, uuid) : answer;
  }

  return Object.freeze({
    async send(body, session, post) {
      const uuid = isRecord(body) ? text(body.uuid) : null;
      if (!isRecord(body) || !isUuid(uuid)) return post(body);
      const shift = openShiftOf(deps, session)?.row;
      const register = shift ? await bringShift(shift) : null;
      if (register && 'ok' in register) return register;
      const sent: BillBody = shift && register ? { ...body, shiftUUID: shift.uuid, shiftID: register.id } : body;
      const asked = (isSale(sent) && quietly(() => noteAsked(uuid, sent))) || 'first';
      const answer = await post(sent);
      if (isUnknownOutcome(answer)) {
        const lostAt = clock.now();
        const bringIn = () => (isSale(sent) ? copySale(uuid, sent, session) : bookRefund(uuid, sent, null, session, lostAt));
        lookFor(uuid, bringIn).catch(noteLoss);
      }
      const isToldLate = asked === 'again' && classifyAnswer(answer).cls === SyncClass.AlreadyApplied;
      const asSent = { madeAt: utcMsOf(sent.orderedDate), timeoutMs: RECEIPT_WAIT_MS };
      const there = isToldLate ? await billThere(uuid, null, asSent).catch(lost(null)) : null;
      return quietly(() => book(uuid, sent, answer, there, session, asked)) ?? answer;
    },
  } satisfies StraightBills);
}
