import { EventEmitter } from 'node:events';
import { beforeEach, describe, expect, it } from 'vitest';
import { createManualTime, type ManualTime } from '../../../test/support/manualTime.ts';
import { RpcEvent, RpcType } from '../../core/rpc.ts';
import { DATA_PROBLEM_EVENT, SessionEvent, SessionRpcType } from '../../core/session/sessionProtocol.ts';
import { openFake } from '../../platform/index.ts';
import type { JsonRecord } from '../../rules/values.ts';
import { withAppTitle } from '../appDialogs.ts';
import { createWorkerLink, type WorkerLink } from './workerLink.ts';

type Answer = (payload: unknown) => unknown;

interface FakeWorker {
  readonly worker: EventEmitter & { terminate(): void };
  readonly rpc: { call(type: string, payload?: unknown): Promise<unknown>; close(): void };
  readonly calls: [string, unknown][];
  die(): void;
}

let time: ManualTime;
let workers: FakeWorker[];
let answers: Record<string, Answer>;
let startFails: boolean;
let tell: (type: string, payload: unknown) => void;
let platform: ReturnType<typeof openFake>;
let statuses: JsonRecord[];
let clocks: boolean[];
let link: WorkerLink;

function makeWorker(): FakeWorker {
  let fail: (error: Error) => void = () => {};
  const dead = new Promise<never>((_, reject) => {
    fail = reject;
  });
  dead.catch(() => {});
  const calls: FakeWorker['calls'] = [];
  const thread = Object.assign(new EventEmitter(), { terminate: () => {} });
  return {
    worker: thread,
    calls,
    rpc: {
      call: (type, payload) => {
        calls.push([type, payload]);
        return Promise.race([dead, Promise.try(answers[type] ?? (() => null), payload)]);
      },
      close: () => fail(Object.assign(new Error('Worker port closed'), { code: 'WORKER_CLOSED' })),
    },
    die: () => void thread.emit('exit', 1),
  };
}

beforeEach(async () => {
  time = createManualTime();
  workers = [];
  statuses = [];
  clocks = [];
  startFails = false;
  answers = {
    [RpcType.KvLoad]: () => ({ cart: 'old' }),
    [SessionRpcType.SessionInfo]: () => ({ accountOpen: true }),
  };
  platform = openFake();
  link = createWorkerLink({
    startWorker: async (onEvent) => {
      if (startFails) throw new Error('no memory');
      tell = onEvent;
      workers.push(makeWorker());
      return workers.at(-1)!;
    },
    toAppWindow: (status) => statuses.push(status),
    toProblemsWindow: () => {},
    news: {
      updateStatus() {},
      autoUpdateStatus() {},
      accountLocked() {},
      disk() {},
      notice() {},
      clock: (isWrong) => clocks.push(isWrong),
    },
    dialogs: withAppTitle(platform.dialogs),
    log: () => {},
    clock: time.clock,
    timers: time.timers,
  });
  await link.start();
});

const last = () => workers.at(-1)!;
const set = (key: string, value: string) => ({ clear: false, set: { [key]: value }, remove: [] });
const storageWrites = (worker: FakeWorker) => worker.calls.filter(([type]) => type === RpcType.KvWrite).map(([, delta]) => delta);
const boxes = () => platform.calls.filter(({ name }) => name === 'dialogs.box').map(({ args }) => args[1] as JsonRecord);
async function dieForGood() {
  startFails = true;
  last().die();
  await time.advance(60_000);
}

describe('a worker that dies', () => {
  it('fails the calls that waited for it, and later calls wait for its successor', async () => {
    tell(RpcEvent.Sync, { state: 'Idle', unsent: 3 });
    answers[RpcType.Request] = () => new Promise(() => {});
    const inFlight = expect(link.call(RpcType.Request)).rejects.toMatchObject({ code: 'WORKER_CLOSED' });
    last().die();
    await inFlight;
    expect(statuses.at(-1)).toMatchObject({ state: 'Restarting', unsent: 3 });

    answers[RpcType.Info] = () => 'answered';
    link.storage.write(set('cart', 'new'));
    const waiting = link.call(RpcType.Info);
    await time.advance(1_000);
    await expect(waiting).resolves.toBe('answered');
    expect(last().calls.map(([type]) => type)).toEqual(['sessionInfo', 'kvWrite', 'syncNow', 'kvWrite', 'info']);
    expect(storageWrites(last())[0]).toEqual({ clear: true, set: { cart: 'new' }, remove: [] });
  });

  it('and cannot be started again is given up, and the user is told once', async () => {
    await dieForGood();
    expect(boxes()).toMatchObject([{ title: 'Zelmar POS', message: 'Sync stopped' }]);
    await expect(link.call(RpcType.Info)).rejects.toMatchObject({ code: 'WORKER_CLOSED', message: 'Sync is restarting' });
  });

  it('only now and then is replaced each time, also when the computer clock is set back', async () => {
    for (let death = 1; death <= 7; death += 1) {
      last().die();
      await time.advance(180_000);
      time.setWall(time.clock.now() - 180_000);
    }
    expect([workers.length, boxes()]).toEqual([8, []]);
  });

  it('for good is replaced once more when the program ends, to store the page’s last values', async () => {
    await dieForGood();
    link.storage.write(set('held', 'bill'));
    startFails = false;
    await link.shutDown();
    expect(workers).toHaveLength(2);
    expect(last().calls.map(([type]) => type)).toEqual(['sessionInfo', 'kvWrite', 'shutdown']);
    expect(storageWrites(last())).toEqual([{ clear: true, set: { cart: 'old', held: 'bill' }, remove: [] }]);
  });

  it('passes no values to a successor that could not open the account again', async () => {
    answers[SessionRpcType.SessionInfo] = () => ({ accountOpen: false });
    last().die();
    await time.advance(1_000);
    expect(storageWrites(last())).toEqual([]);
  });

  it('while it opened another account leaves that account’s values as they are', async () => {
    const opened = (accountId: string) => () => ({ accountOpen: true, accountId });
    answers[SessionRpcType.SessionInfo] = opened('A');
    await link.storage.load();
    answers[SessionRpcType.SessionInfo] = opened('B');
    answers[RpcType.KvLoad] = () => ({ held: 'theirs' });
    last().die();
    await time.advance(1_000);
    expect([storageWrites(last()), link.storage.snapshot()]).toEqual([[], { held: 'theirs' }]);
    last().die();
    await time.advance(10_000);
    expect(storageWrites(last())).toEqual([{ clear: true, set: { held: 'theirs' }, remove: [] }]);
  });

  it('is not replaced once the program ends', async () => {
    await link.shutDown();
    last().die();
    await time.advance(60_000);
    expect(workers).toHaveLength(1);
  });
});

describe('a write that a full disk refused', () => {
  const full = () => Promise.reject(Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' }));
  const all = { clear: true, set: { cart: 'old', held: 'bill' }, remove: [] };

  it('is stored as soon as there is room again', async () => {
    answers[RpcType.KvWrite] = full;
    link.storage.write(set('held', 'bill'));
    await time.advance(20_000);
    answers[RpcType.KvWrite] = () => ({ touched: 1 });
    await time.advance(10_000);
    const writes = storageWrites(last()).length;
    expect(storageWrites(last()).at(-1)).toEqual(all);
    await time.advance(60_000);
    expect(storageWrites(last())).toHaveLength(writes);
  });

  it.each([
    ['another account has opened', true],
    ['none is open any more', false],
  ])('is never stored for the next user, once %s', async (_, accountOpen) => {
    answers[RpcType.KvWrite] = full;
    link.storage.write(set('held', 'bill'));
    await time.advance(1);
    answers[RpcType.KvLoad] = () => ({ held: 'theirs' });
    answers[RpcType.KvWrite] = () => ({ touched: 1 });
    answers[SessionRpcType.SessionInfo] = () => ({ accountOpen });
    if (accountOpen) tell(SessionEvent.Account, { changed: true });
    await time.advance(60_000);
    expect(storageWrites(last())).toEqual([set('held', 'bill')]);
  });

  it('is stored before the program ends', async () => {
    answers[RpcType.KvWrite] = full;
    link.storage.write(set('held', 'bill'));
    await time.advance(1);
    answers[RpcType.KvWrite] = () => ({ touched: 1 });
    await link.shutDown();
    expect(last().calls.slice(-2)).toEqual([
      [RpcType.KvWrite, all],
      [RpcType.Shutdown, undefined],
    ]);
  });
});

describe('another account', () => {
  it('brings its own values, to which the page’s newest writes are added', async () => {
    const loaded = Promise.withResolvers<JsonRecord>();
    answers[RpcType.KvLoad] = () => loaded.promise;
    tell(SessionEvent.Account, { changed: true });
    link.storage.write(set('heldOrders:1', 'of the account before'));
    link.storage.write(set('posCardSize', 'large'));
    link.storage.forPage();
    link.storage.write(set('cart', 'new'));
    const isHere = link.storage.accountLoaded();
    loaded.resolve({ posLanguage: 'ar' });
    await isHere;
    expect(link.storage.snapshot()).toEqual({ posLanguage: 'ar', posCardSize: 'large', cart: 'new' });
  });

  it('whose values cannot be read yet never gets those of the account before', async () => {
    answers[RpcType.KvLoad] = () => Promise.reject(new Error('busy'));
    tell(SessionEvent.Account, { changed: true });
    link.storage.forPage();
    link.storage.write(set('cart', 'new'));
    const waited = link.storage.accountLoaded();
    await time.advance(3_000);
    await waited; // the sign-in is answered anyway

    last().die();
    await time.advance(500);
    expect(storageWrites(last())).toEqual([set('cart', 'new')]);

    answers[RpcType.KvLoad] = () => ({ held: 'theirs' });
    await time.advance(1_000);
    expect(link.storage.snapshot()).toEqual({ held: 'theirs', cart: 'new' });
  });
});

describe('the status that pages get', () => {
  it('has a time stamp that rises with each change of the catalog', () => {
    const start = time.clock.now();
    tell(RpcEvent.Pull, { catalogChanged: true });
    expect(statuses).toEqual([]);
    tell(RpcEvent.Sync, { state: 'Idle' });
    tell(RpcEvent.CatalogChanged, null);
    tell(RpcEvent.Pull, { catalogChanged: false });
    expect(statuses.map(({ catalogChangedAt }) => catalogChangedAt)).toEqual([start, start + 1]);
  });

  it('follows the connection at once, and is sent only when it changes', () => {
    tell(RpcEvent.Connectivity, { state: 'Offline' });
    expect([statuses.length, link.status.online()]).toEqual([0, false]);
    tell(RpcEvent.Sync, { state: 'Idle', connectivity: 'Online' });
    tell(RpcEvent.Connectivity, { state: 'Online' });
    tell(RpcEvent.Connectivity, { state: 'ServerUnreachable' });
    tell(RpcEvent.Connectivity, { state: 7 });
    expect(statuses.map(({ connectivity }) => connectivity)).toEqual(['Online', 'ServerUnreachable']);
    expect(link.status.online()).toBe(false);
  });

  it.each([
    ['LOGGED_IN_ELSEWHERE', 'terminated'],
    ['401', 'reauth'],
  ])('names a session that ended by %s', (reason, sessionEnded) => {
    tell(RpcEvent.SessionLost, { reason });
    expect(statuses).toEqual([{ state: 'Reauth', sessionEnded, unsent: 0, oldestUnsentAt: null }]);
  });

  it('tells whether the clock is wrong only when that is known', () => {
    tell(RpcEvent.Pull, { result: 'failed', clockWrong: false });
    tell(RpcEvent.Pull, { result: 'done', clockWrong: true });
    tell(RpcEvent.Sync, { state: 'Idle' }); // from a new worker, which has no answer of a server yet
    tell(RpcEvent.Sync, { state: 'Idle', clockWrong: false });
    expect(clocks).toEqual([true, false]);
  });

  it('comes with a box when the shop data could not be opened', () => {
    tell(DATA_PROBLEM_EVENT, { reason: 'DB_NEWER_THAN_APP', message: 'x'.repeat(500) });
    expect(boxes()).toMatchObject([{ message: 'Shop data not opened', detail: 'x'.repeat(400), buttons: ['OK'] }]);
  });
});
