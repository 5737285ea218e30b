// Bills that can't wait for their upload: those paid with points, and refunds of sales that only the server may judge. They belong to
// the open register like all others, and stand in this till's own books as soon as the server has them, as if uploaded that moment.
// Without it the drawer, the customer's account and the shelf are wrong once the internet is gone.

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
const RECEIPT_WAIT_MS = 2_000; // the customer waits for his receipt, which then lacks the invoice number and his points
const LOOKS_MS = [0, 10_000, 60_000, 300_000]; // the line that lost an answer is often gone for longer
const DAY_LENGTH = 'YYYY-MM-DD'.length;

/** The server was asked to take the bill in two ways. */
const TWO_WAYS = 'changed';

type Asked = 'first' | 'again' | 'otherwise';

/** Nothing was saved; the cashier is to try again in a moment. */
const BUSY: ApiAnswer = Object.freeze({ ...failedAnswer(NetworkError.Offline), networkError: null, httpStatus: 503 });
/** Nor will it be in a moment: a person has to see to the register before. */
const REFUSED_BEFORE: ApiAnswer = Object.freeze({ ...BUSY, raw: { message: RouterText.REGISTER_REFUSED } });

const isSale = ({ status }: BillBody) => numberOf(status) === STATUS_SALE;

export function createStraightBills(deps: HandlerDeps, straight: StraightBillsDeps): StraightBills {
  const { transport, clock, nudge, requestFullPull, keepCopies, sleep = (ms) => wait(ms, undefined, { ref: false }) } = straight;
  const { repo, idMap, outbox } = deps;

  /**
   * One that was opened a moment ago goes ahead of its bill, which would be in no register for good; its own upload then finds it there. When it
   * can't, the bill stays, and this gives the answer for the page.
   */
  async function bringShift({ uuid, serverId }: EntityRow): Promise<{ readonly id: number | null } | ApiAnswer> {
    const id = realId(serverId ?? idMap.serverIdOf(Entity.Shift, uuid));
    const opening = outbox.rowsOfEntity(uuid).find(({ op, status }) => op === Op.Create && status !== OutboxStatus.Done);
    if (id !== null || !opening) return { id };
    if (isBlocked(opening, outbox.rowsOfEntity)) {
      nudge?.(); // the register before is still open there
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

  /**
   * Before it leaves: with the answer lost, the bill may be changed, or paid another way, here or without the internet.
   */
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
   * `upload.createdAt`: when the server's answer came. Figures that it has summed since hold the bill already. Without a delivery it may have
   * an older bill, which the upload changes.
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

  /** As the server has it. When its answer was lost, the bill is among those of its day. */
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
    const refund = await billThere(uuid, reply, { madeAt: createdAt }); // what it comes to, and which way the money went, the server alone has worked out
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

  /** An answer got lost: nobody can tell whether the sums that the server has made since hold the bill. */
  function forgetFigures(uuid: string, sent: BillBody, { businessId }: Session): void {
    const sentAt = isSale(sent) ? firstSentAt(deps.kv, uuid) : 0; // no refund is marked
    if (sentAt === null) return;
    const since = Math.min(sentAt, utcMsOf(sent.orderedDate)); // by a slow clock the bill is older than sums that lack it
    forgetServerShiftFigures(deps, businessId, text(sent.shiftUUID) ?? '', since);
  }

  /** Not for good: it may still be paid otherwise. */
  async function copySale(uuid: string, sent: BillBody, session: Session): Promise<void> {
    const sale = await billThere(uuid, null, { madeAt: utcMsOf(sent.orderedDate) });
    keepCopies?.([sale], session.businessId);
    forgetFigures(uuid, sent, session);
  }

  /** Its answer got lost, and nobody may press again: what the server has counts in this till's drawer too. */
  async function lookFor(uuid: string, bringIn: () => Promise<void>): Promise<void> {
    for (const ms of LOOKS_MS) {
      await sleep(ms);
      if (outbox.rowsOfEntity(uuid).length > 0) return; // somebody has pressed all the same
      const isBooked = await bringIn().then(() => true, lost(false));
      if (isBooked || ms === 0) requestFullPull?.();
      if (isBooked) return;
    }
  }

  /** An answer got lost before: what was read since may hold the bill already, and its goods would be counted twice. */
  function readAnewAfter(booked: Promise<void>): void {
    void booked.catch(lost(undefined)).then(requestFullPull);
  }

  /** The first answer got lost, and the cashier has pressed again. */
  function answerOfSaved(answer: ApiAnswer, uuid: string): ApiAnswer {
    const sale = repo.getByUuid(Entity.SalesOrder, uuid);
    const raw = sale ? savedBillReply(deps, sale).data : { code: '0', message: 'Success', salesOrder: { uuid } };
    return { ...answer, ok: true, code: 0, raw };
  }

  /** Gives the answer for the page. `there`: a sale as the server has it, when its answer was lost. */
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
