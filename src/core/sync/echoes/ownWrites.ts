// Brings changes that were made online at this till into its own tables. A pull of the changes leaves out those of the till that
// asks, so an item saved on the item screen would be sold at the old price for up to half an hour, until the next full pull. So
// every change that the server has taken is read back at once and stored as a pull would store it. A pull that was sent before
// the change may bring the old row back; the echo is then stored once more.

import type { Clock, TimerHandle, Timers } from '../../../contracts/clock.ts';
import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import type { Log } from '../../../contracts/log.ts';
import { type Session, SessionState } from '../../../contracts/session.ts';
import { type ApiAnswer, Purpose, type Transport } from '../../../contracts/transport.ts';
import { type JsonRecord, numberOf, parseRecord, recordOf, recordsOf, text } from '../../../rules/values.ts';
import { backgroundTimers } from '../../clock/backgroundTimers.ts';
import { errorTextOf } from '../../errorCode.ts';
import { lost, quietLog, quietly } from '../../quietly.ts';
import { type HoldLimits, holdUploads, type UploadHold, withoutHold } from '../../routes/uploadHold.ts';
import type { AppliedPull } from '../pull/onePull.ts';
import type { PullApplier } from '../pull/pullApplier.ts';
import { posInt } from '../pull/pullMap.ts';
import { classifyOwnWrite, MASTER_LISTS, type MasterCollection, type MasterKey, type OwnWrite } from './ownWriteKinds.ts';
import { syncProductOf } from './syncProduct.ts';

export interface OwnWritesDeps {
  readonly transport: Transport;
  readonly applier: Pick<PullApplier, 'applyFull' | 'applyChanges' | 'moveStock'>;
  readonly repos: { readonly entities: Pick<EntityRepo, 'getByUuid'> };
  /** The uploads, which are paused while a stock is read. */
  readonly uploads: Parameters<typeof holdUploads>[0];
  readonly getSession: () => Session | null | undefined;
  /** The clock of the outbox and of the pull's start times. */
  readonly clock: Pick<Clock, 'now'>;
  /** For changes of too many rows to read back one by one. */
  readonly requestFullPull: () => void;
  /** Tells the sale screens to read again. Not called for echoes that are stored again after a pull, which tells them itself. */
  readonly onChanged: () => void;
  readonly timers?: Timers;
  readonly log?: Log;
  readonly waitMs?: number;
}

export interface TakenWrite {
  readonly method: string;
  readonly path: string;
  /** What the screen sent. */
  readonly body: unknown;
  /** The server's envelope; null when no answer came, though the server may have taken the write. */
  readonly raw: unknown;
  /** Wall-clock time at which the request began. */
  readonly askedAt: number;
}

export type EchoResult =
  | MasterCollection
  | 'product'
  | 'productDeleted'
  | 'customerDeleted'
  | 'none'
  | 'noList'
  | 'noId'
  | 'sessionChanged'
  | 'fullPull'
  | 'failed';

export interface OwnWrites {
  /** "background" when the echo takes longer than a screen can wait; null when there is nothing to echo. Never fails. */
  afterWrite(write: TakenWrite): Promise<EchoResult | 'background' | null>;
  /** Stores the echoes once more that the pull's answer can't contain yet; returns how many. Never fails. */
  afterPull(pull: AppliedPull): number;
  kept(): number;
  stop(): void;
}

const OWN_WRITE_WAIT_MS = 4_000;
/** When more products have changed, one full pull costs less than reading each. */
const MAX_REREAD = 20;
/** How long an echo is kept: longer than the half hour between two full pulls. */
const OWN_WRITE_KEEP_MS = 2_400_000;
const MOST_KEPT = 200;
/** After a change without an answer, one more full pull follows this much later: a slow server may save the change only then. */
const SLOW_SERVER_MS = 120_000;
const STOCK_UPLOAD_HOLD: HoldLimits = Object.freeze({ waitMs: 3_000, maxHoldMs: 6_000 });
const STOCK_IN = 1; // as the server numbers it

type Owner = Pick<Session, 'businessId' | 'userId'>;

interface KeptEcho {
  readonly at: number;
  readonly businessId: number;
  readonly apply: () => void;
}

function firstId(...sources: readonly unknown[]): number | null {
  for (const source of sources) {
    const id = posInt(source);
    if (id !== null) return id;
  }
  return null;
}

export function createOwnWrites(deps: OwnWritesDeps): OwnWrites {
  const { transport, applier, repos, getSession, clock, requestFullPull, onChanged, timers = backgroundTimers } = deps;
  if (!transport || !applier || !repos?.entities || typeof getSession !== 'function' || !clock) {
    throw new TypeError('createOwnWrites: missing dependency');
  }
  const { waitMs = OWN_WRITE_WAIT_MS } = deps;
  const log = quietLog(deps.log);
  let keptEchoes: readonly KeptEcho[] = [];
  let lastJob: Promise<unknown> = Promise.resolve(); // never fails
  let lookAgain: TimerHandle = null; // set by the newest change without an answer

  function activeOwner(): Owner | null {
    const session = getSession();
    return session?.state === SessionState.Active ? session : null;
  }

  function isStill({ businessId, userId }: Owner): boolean {
    const now = activeOwner();
    return now?.businessId === businessId && now.userId === userId;
  }

  /** Asks the server directly: the router would answer from the tables that are out of date. */
  async function read(path: string): Promise<ApiAnswer | null> {
    const answer = await transport.send({ method: 'GET', path, purpose: Purpose.Pull }).catch(lost(null));
    return answer?.ok ? answer : null;
  }

  function applyAndKeep({ businessId }: Owner, at: number, apply: () => void): void {
    apply();
    const now = clock.now();
    const young = keptEchoes.filter((echo) => now - echo.at < OWN_WRITE_KEEP_MS);
    keptEchoes = [...young, { at, businessId, apply }].slice(-MOST_KEPT);
    onChanged();
  }

  /** `at`: pulls that begin later than this contain the change themselves. */
  function writeChanges(owner: Owner, startedAt: number, changes: JsonRecord, at = startedAt): void {
    const { businessId } = owner;
    const readBy = clock.now();
    applyAndKeep(owner, at, () => applier.applyChanges(changes, { businessId, startedAt, readBy }));
  }

  function storedIdOf(entity: Entity, uuid: unknown): number | null {
    const known = text(uuid);
    return known === null ? null : posInt(quietly(() => repos.entities.getByUuid(entity, known)?.serverId));
  }

  /** A user who may not see purchase prices gets none back after saving an item: the one stored here is kept. */
  function productRowOf(detail: unknown): JsonRecord | null {
    const row = syncProductOf(detail);
    if (!row || recordOf(detail).purchasePrice != null) return row;
    const stored = parseRecord(repos.entities.getByUuid(Entity.Product, String(row.uuid))?.json);
    return { ...row, purchasePrice: stored.purchasePrice ?? row.purchasePrice };
  }

  async function readMaster(owner: Owner, key: MasterKey): Promise<EchoResult> {
    const { path, collection } = MASTER_LISTS[key];
    const { businessId } = owner;
    const startedAt = clock.now();
    const rows = (await read(path))?.details;
    if (!Array.isArray(rows)) {
      requestFullPull(); // or what was just saved would be missing here for half an hour
      return 'noList';
    }
    if (!isStill(owner)) return 'sessionChanged';
    applyAndKeep(owner, startedAt, () => applier.applyFull({ [collection]: rows }, { businessId, startedAt }));
    return collection;
  }

  function askForFullPull(): EchoResult {
    requestFullPull();
    return 'fullPull';
  }

  function askAgainLater(): void {
    timers.clearTimeout(lookAgain);
    lookAgain = timers.setTimeout(askForFullPull, SLOW_SERVER_MS);
  }

  async function readProducts(
    owner: Owner,
    wanted: readonly (number | null)[],
    { startedAt }: Pick<UploadHold, 'startedAt'> = withoutHold(clock),
  ): Promise<EchoResult> {
    const ids = new Set(wanted.filter((id) => id !== null));
    if (ids.size === 0) return 'none';
    if (ids.size > MAX_REREAD) return askForFullPull();
    const rows: JsonRecord[] = [];
    for (const id of ids) {
      const answer = await read(`/v3/Product/Get/${id}`);
      const row = productRowOf(recordOf(answer?.raw).product);
      if (row) rows.push(row);
    }
    if (!isStill(owner)) return 'sessionChanged';
    if (rows.length < ids.size) requestFullPull();
    if (rows.length === 0) return 'fullPull';
    writeChanges(owner, startedAt, { product: { upsert: rows, delete: [] } });
    return 'product';
  }

  /**
   * For a stock movement, which is applied to the stock known here before the server's is read: while bills are on their way,
   * nobody can tell whether the server's stock includes them, and then the one known here stays.
   */
  async function readMoved(owner: Owner, id: number | null, uuid: unknown, { type, quantity }: JsonRecord): Promise<EchoResult> {
    const moved = numberOf(quantity) * (numberOf(type) === STOCK_IN ? 1 : -1);
    applier.moveStock(String(uuid), moved, clock.now());
    const hold = await holdUploads(deps.uploads, owner.businessId, clock, STOCK_UPLOAD_HOLD);
    try {
      return await readProducts(owner, [id], hold);
    } finally {
      hold.thenRelease(() => undefined);
    }
  }

  async function echo(owner: Owner, write: OwnWrite, { body: sent, raw, askedAt }: TakenWrite): Promise<EchoResult> {
    const body = recordOf(sent);
    const reply = recordOf(raw);
    const answeredId = recordOf(reply.details).id;

    function remove(entity: Entity, collection: string, done: EchoResult): EchoResult {
      const id = firstId(body.serverId, body.id, answeredId, storedIdOf(entity, body.uuid));
      if (id === null) return 'noId';
      writeChanges(owner, clock.now(), { [collection]: { upsert: [], delete: [id] } });
      return done;
    }

    switch (write.kind) {
      case 'master':
        return readMaster(owner, write.key);
      case 'productSave': {
        const row = productRowOf(reply.product ?? recordOf(reply.data).product);
        if (!row) return readProducts(owner, [firstId(body.serverId, answeredId, storedIdOf(Entity.Product, body.uuid))]);
        // Bills may have arrived between the save and its answer.
        writeChanges(owner, askedAt, { product: { upsert: [row], delete: [] } }, clock.now());
        return 'product';
      }
      case 'productStock': {
        const uuid = body.productUUId ?? body.productUUID ?? body.productUuid;
        return readMoved(owner, firstId(body.productId, body.serverId, storedIdOf(Entity.Product, uuid)), uuid, body);
      }
      case 'productLocalName':
        return readProducts(
          owner,
          recordsOf(body.items).map(({ productId }) => posInt(productId)),
        );
      case 'productDelete':
        return remove(Entity.Product, 'product', 'productDeleted');
      // Never read back: the server's balance of a customer already holds credit bills that this till still adds to its own.
      case 'customerDelete':
        return remove(Entity.Customer, 'customer', 'customerDeleted');
      default:
        return askForFullPull();
    }
  }

  async function run(owner: Owner, own: OwnWrite, write: TakenWrite): Promise<EchoResult> {
    const { kind } = own;
    try {
      const applied = await echo(owner, own, write);
      log('own-write', { kind, applied });
      return applied;
    } catch (error) {
      log('own-write-failed', { kind, message: errorTextOf(error) });
      requestFullPull();
      return 'failed';
    }
  }

  return Object.freeze({
    async afterWrite(write) {
      const own = classifyOwnWrite(write.method, write.path);
      const owner = activeOwner();
      if (!own || !owner) return null;
      if (write.raw === null) {
        askAgainLater();
        if (own.kind !== 'master') return askForFullPull(); // without an answer, only a list read whole is sure to be right
      }
      const job = lastJob.then(() => run(owner, own, write));
      lastJob = job;
      let timer: TimerHandle;
      const late = new Promise<'background'>((resolve) => {
        timer = timers.setTimeout(() => resolve('background'), waitMs);
      });
      try {
        return await Promise.race([job, late]);
      } finally {
        timers.clearTimeout(timer);
      }
    },

    afterPull({ kind, startedAt, businessId }) {
      const now = clock.now();
      // An echo from the future was dated by a clock that has been put back, and would override every pull until that time comes.
      const missed = keptEchoes.filter(({ at }) => at >= startedAt && at <= now);
      if (kind === 'full') keptEchoes = missed; // the snapshot contains the earlier changes
      let rows = 0;
      for (const { apply } of missed.filter((kept) => kept.businessId === businessId)) {
        try {
          apply();
          rows += 1;
        } catch (error) {
          log('own-write-failed', { kind: 'replay', message: errorTextOf(error) });
        }
      }
      if (rows > 0) log('own-write', { kind: 'replay', rows });
      return rows;
    },

    kept: () => keptEchoes.length,
    stop() {
      timers.clearTimeout(lookAgain);
      keptEchoes = [];
    },
  } satisfies OwnWrites);
}
