// Lists all rows of the signed-in business that are not uploaded, and the delivered refunds whose amount differs. Rows that need
// a person come first.

import type { Clock } from '../../contracts/clock.ts';
import {
  EntityType,
  NOT_UPLOADED_ALARM_MS,
  Op,
  type OpenConflict,
  type OutboxRow,
  OutboxStatus,
  type OutboxStore,
} from '../../contracts/outbox.ts';
import type { Right } from '../../contracts/rights.ts';
import type { Session } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import {
  type ProblemItem,
  ProblemState,
  type ProblemsList,
  type ProblemsSummary,
  type ShopMoney,
} from '../../contracts/syncProblems.ts';
import { DISCARD_REFUSED_UPLOAD } from '../../rules/routes/pageRequests.ts';
import { holdsAny } from '../../rules/session/permissions.ts';
import { parseRecord, text } from '../../rules/values.ts';
import { createOpenHeads, type RowHead } from '../db/outbox/openHeads.ts';
import { createEntityRepo } from '../db/records/entityRepo.ts';
import { settingValueOf } from '../db/records/settings.ts';
import { noteLoss } from '../quietly.ts';
import { moneyDecimalsOf } from '../routes/handlerFrame.ts';
import { passRowsOf } from '../sync/drain/passRows.ts';
import { createRefusedBefore } from '../sync/drain/planner.ts';
import { payerOfOldest } from '../sync/uploads/ledger.ts';
import { unsentCreditBillsOf } from '../sync/uploads/sendTimeResolver.ts';
import { deletedCustomerOf, refusalOf } from './customerBack.ts';
import { describeRow, type RowDescription } from './items/describeRow.ts';
import { currencySymbolOf, moneyWriter } from './items/moneyTexts.ts';
import { createRowFacts } from './items/rowFacts.ts';

/** Reading the list takes no more than the id of the business. */
export type ProblemsSession = Pick<Session, 'businessId'> & Partial<Pick<Session, 'userId' | 'permissions' | 'roleId'>>;

export interface ProblemListDeps {
  readonly driver: StorageDriver;
  readonly outbox: Pick<OutboxStore, 'listOpen' | 'listOpenConflicts' | 'getById' | 'isFrozen'>;
  readonly clock: Pick<Clock, 'now'>;
  readonly moneyDecimals: () => number;
}

export type OpenProblems = ReadonlyMap<number, OpenConflict>;

/** Turns rows into list items, all as they are at one moment. */
export interface ItemMaker {
  readonly now: number;
  readonly frozen: boolean;
  readonly money: ShopMoney;
  readonly canDiscard: boolean;
  describe(row: OutboxRow): RowDescription;
  toItem(row: OutboxRow): ProblemItem;
}

export interface ProblemRows {
  /** By the id of the upload row; only the newest problem of each. */
  openProblems(businessId: number): OpenProblems;
  /** Oldest first. */
  listed(businessId: number, problems: OpenProblems): OutboxRow[];
  makerFor(session: ProblemsSession, problems: OpenProblems): ItemMaker;
  list(session: ProblemsSession): ProblemsList;
}

export const DISCARD_CAPABILITY = DISCARD_REFUSED_UPLOAD;
export const USE_EXISTING_CAPABILITY: readonly Right[] = Object.freeze([
  'ACCESS_CUSTOMER_CREATE',
  'ACCESS_CUSTOMER_EDIT',
  ...DISCARD_CAPABILITY,
]);

const RANKS = Object.values(ProblemState);
const rankOf = (state: ProblemState) => RANKS.indexOf(state);

const isRefused = ({ status }: Pick<OutboxRow, 'status'>) => status === OutboxStatus.Conflict;

const byAge = (a: Pick<OutboxRow, 'createdAt' | 'id'>, b: Pick<OutboxRow, 'createdAt' | 'id'>) =>
  a.createdAt - b.createdAt || a.id - b.id;

export function holds({ permissions = [], roleId = null }: ProblemsSession, codes: readonly Right[]): boolean {
  return holdsAny({ permissions, roleId }, codes);
}

/** What the business has saved as its currency; null when the settings don't tell. */
function pulledCurrencyOf(driver: StorageDriver, businessId: number): string | null {
  try {
    return text(settingValueOf(createEntityRepo(driver), businessId, 'GENERAL.CURRENCYSYMBOL'));
  } catch (error) {
    noteLoss(error);
    return null;
  }
}

function summaryOf(items: readonly ProblemItem[], now: number, frozen: boolean): ProblemsSummary {
  const unsent = items.filter(({ status }) => status !== OutboxStatus.Done);
  const count = (...states: ProblemState[]) => items.filter(({ state }) => states.includes(state)).length;
  const oldestUnsentAt = unsent.reduce<number | null>((oldest, { createdAt }) => Math.min(oldest ?? now, createdAt || now), null);
  return {
    total: items.length,
    unsent: unsent.length,
    rejected: count(ProblemState.Rejected),
    problems: count(ProblemState.Problem),
    temporary: count(ProblemState.Temporary),
    notUploaded: count(ProblemState.NotUploaded),
    waiting: count(ProblemState.Waiting, ProblemState.SignIn),
    oldestUnsentAt,
    alarm: oldestUnsentAt !== null && now - oldestUnsentAt >= NOT_UPLOADED_ALARM_MS,
    frozen,
  };
}

export function createProblemRows({ driver, outbox, clock, moneyDecimals }: ProblemListDeps): ProblemRows {
  const factsOf = createRowFacts(driver);
  const openHeads = createOpenHeads(driver);

  function openProblems(businessId: number): OpenProblems {
    const newestFirst = outbox.listOpenConflicts({ businessId });
    return new Map(newestFirst.reverse().map((problem) => [problem.outboxId, problem]));
  }

  function listed(businessId: number, problems: OpenProblems): OutboxRow[] {
    const open = outbox.listOpen({ businessId });
    const isOpen = new Set(open.map(({ id }) => id));
    const delivered = [...problems.keys()].filter((id) => !isOpen.has(id)).map((id) => outbox.getById(id));
    return [...open, ...delivered.filter((row) => row !== undefined)].sort(byAge);
  }

  /** The unsent credit bills for which a payment waits although it names none of them. */
  function debtBefore({ entityType, op, payloadJson }: OutboxRow): OutboxRow[] {
    const payer = entityType === EntityType.Ledger && op === Op.Create ? payerOfOldest(parseRecord(payloadJson)) : null;
    return payer === null ? [] : unsentCreditBillsOf(outbox, payer);
  }

  /** Returns a function that finds the refused row because of which another one can't go up. */
  function refusedBeforeIn(businessId: number): (row: OutboxRow) => RowHead | null {
    const open = openHeads({ businessId });
    if (!open.some(isRefused)) return () => null;
    const named = createRefusedBefore(passRowsOf(open).openRowsOfUuid);
    const ofDebt = (row: OutboxRow) => debtBefore(row).map((bill) => (isRefused(bill) ? bill : named(bill)));
    return (row) => named(row) ?? ofDebt(row).find((refused) => refused !== null) ?? null;
  }

  function makerFor(session: ProblemsSession, problems: OpenProblems): ItemMaker {
    const now = clock.now();
    const frozen = outbox.isFrozen();
    const decimals = moneyDecimalsOf({ moneyDecimals });
    const money = { symbol: currencySymbolOf(pulledCurrencyOf(driver, session.businessId)), decimals };
    const write = moneyWriter(money);
    const canDiscard = holds(session, DISCARD_CAPABILITY);
    const canUseExisting = holds(session, USE_EXISTING_CAPABILITY);
    const repo = createEntityRepo(driver);
    const lacksCustomer = (row: OutboxRow) => deletedCustomerOf(repo, row) !== null;
    const refusedCustomer = (row: OutboxRow): string | null => {
      const gone = deletedCustomerOf(repo, row);
      if (!gone || refusalOf(gone) === null) return null;
      const { uuid: entityUuid, json: payloadJson } = gone;
      return factsOf({ ...row, entityType: EntityType.Customer, op: Op.Create, entityUuid, payloadJson }).label;
    };
    const refusedBefore = refusedBeforeIn(session.businessId);
    const waitsFor = (row: OutboxRow): string | null => {
      const refused = outbox.getById(refusedBefore(row)?.id ?? 0);
      return refused ? factsOf(refused).label : null;
    };
    const context = { now, frozen, decimals, lacksCustomer, refusedCustomer, waitsFor };
    const describe = (row: OutboxRow) => describeRow(row, problems.get(row.id) ?? null, context);

    function toItem(row: OutboxRow): ProblemItem {
      const { state, text: words, waitsFor, reason, alarm, canRetry, refused } = describe(row);
      const { label, receiptNumber, amount } = factsOf(row);
      const problem = problems.get(row.id);
      const isNewCustomer = row.entityType === EntityType.Customer && row.op === Op.Create;
      return {
        id: row.id,
        entityType: row.entityType,
        op: row.op,
        entityUuid: row.entityUuid,
        label,
        receiptNumber,
        amount,
        amountText: write(amount),
        status: row.status,
        state,
        text: words,
        waitsFor,
        reason,
        alarm,
        canRetry,
        canDiscard: refused && canDiscard,
        canUseExisting: refused && isNewCustomer && canUseExisting,
        problem: problem
          ? {
              kind: problem.kind,
              message: problem.message,
              amountDifference: problem.amountDifference ?? 0,
              createdAt: problem.createdAt,
            }
          : null,
        attempts: row.attempts,
        refusals: row.refusals,
        failures: row.failures,
        createdAt: row.createdAt,
        updatedAt: row.updatedAt,
      };
    }

    return { now, frozen, money, canDiscard, describe, toItem };
  }

  return Object.freeze({
    openProblems,
    listed,
    makerFor,
    list(session) {
      const problems = openProblems(session.businessId);
      const { toItem, now, frozen, money, canDiscard } = makerFor(session, problems);
      const items = listed(session.businessId, problems).map(toItem);
      items.sort((a, b) => rankOf(a.state) - rankOf(b.state) || byAge(a, b));
      return { items, summary: summaryOf(items, now, frozen), canDiscard, money, now };
    },
  } satisfies ProblemRows);
}
