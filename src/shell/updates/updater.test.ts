import { spawn } from 'node:child_process';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, it } from 'vitest';
import type { Profile } from '../../contracts/profile.ts';
import { createUpdater, startInstaller, type UpdaterDeps, updaterPlan } from './updater.ts';

const DEV: Profile = {
  name: 'dev',
  apiOrigin: 'http://localhost:5164',
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: [],
  userDataDir: '',
  updateUrl: 'http://localhost:5164/updates',
  appId: 'com.zelmar.pos.dev',
  bundled: false,
};
const SHOP: Profile = {
  ...DEV,
  name: 'prod',
  updateUrl: 'https://updates.zelmar.example',
  appId: 'com.zelmar.pos',
  bundled: true,
};

it.each<[string, Profile, Record<string, string>]>([
  ['ok', SHOP, { ZELMAR_UPDATE_TEST: '0' }],
  ['dev-test', DEV, { ZELMAR_UPDATE_TEST: '1' }],
  ['no-update-folder', { ...SHOP, updateUrl: '' }, {}],
  ['no-app-id', { ...SHOP, appId: '' }, {}],
  ['dev-profile', DEV, { ZELMAR_UPDATE_TEST: 'yes' }],
  ['dev-profile', { ...DEV, updateUrl: 'https://updates.zelmar.example' }, { ZELMAR_UPDATE_TEST: '1' }],
  ['not-a-shop-build', { ...SHOP, bundled: false }, { ZELMAR_UPDATE_TEST: '1' }],
])('whether this copy updates itself depends on its profile and its environment: %s', (reason, profile, env) => {
  const enabled = ['ok', 'dev-test'].includes(reason);
  expect(updaterPlan({ profile, env })).toEqual({ enabled, reason, channel: 'stable' });
  expect(updaterPlan({ profile, env: { ...env, ZELMAR_UPDATE_CHANNEL: 'beta' } }).channel).toBe('beta');
});

let steps: string[];
beforeEach(() => {
  steps = [];
});

const note =
  <T>(step: string, result: T) =>
  async () => {
    steps.push(step);
    return result;
  };

function updater(changes: Partial<UpdaterDeps> = {}, answers: Record<string, unknown> = {}) {
  const worker: Record<string, unknown> = {
    updateAutoReady: { version: '2.0.5', dir: '/updates/2.0.5' },
    updateAutoPrepare: { ok: true, reason: null, unsent: 2, uploaded: true, backup: 'copy.db' },
    ...answers,
  };
  const manifest = {
    product: 'com.zelmar.pos',
    channel: 'stable',
    version: '2.0.5',
    minimumVersion: null,
    file: 'setup.exe',
    size: 5,
    sha512: '',
    releasedAt: '',
    graceHours: null,
    keyId: 'shop',
  } as const;
  return createUpdater({
    plan: { enabled: true, reason: 'ok', channel: 'stable' },
    rpc: {
      async call(type) {
        steps.push(type);
        if (worker[type] instanceof Error) throw worker[type];
        return worker[type];
      },
    },
    verifyRelease: note('verify', { ok: true, manifest, file: '/updates/2.0.5/setup.exe' } as const),
    canInstallNow: () => true,
    shutdownWorker: note('worker closes', undefined),
    applyUpdate: note('installer starts', undefined),
    quit: () => steps.push('quit'),
    restart: () => steps.push('restart'),
    onState: (state) => steps.push(state),
    log: () => {},
    ...changes,
  });
}

const BEFORE_THE_END = ['updateAutoReady', 'verify', 'updateAutoPrepare'];

it('the till closes only after every check, and starts the installer once', async () => {
  const { install } = updater();
  const [first, second] = await Promise.all([install({ reason: 'user' }), install({ reason: 'shift-close' })]);
  expect([first, second]).toEqual([
    { ok: true, version: '2.0.5', unsent: 2 },
    { ok: false, reason: 'busy' },
  ]);
  expect(steps).toEqual([...BEFORE_THE_END, 'installing', 'worker closes', 'installer starts', 'quit']);
  expect(await install({ reason: 'user' })).toEqual({ ok: false, reason: 'busy' });
});

it.each<[string, Partial<UpdaterDeps>, Record<string, unknown>]>([
  ['not-ready', {}, { updateAutoReady: null }],
  ['not-ready', {}, { updateAutoReady: new Error('WORKER_TIMEOUT') }],
  ['bill-open', { canInstallNow: () => false }, {}],
  ['bill-open', { canInstallNow: () => !steps.includes('updateAutoPrepare') }, {}],
  ['bad-release', { verifyRelease: async () => ({ ok: false, reason: 'hash-mismatch' }) }, {}],
  ['bad-release', {}, { updateAutoReady: { version: '2.0.6', dir: '/updates/2.0.5' } }],
  ['backup-failed', {}, { updateAutoPrepare: { ok: false, reason: 'backup-failed' } }],
  ['prepare-failed', {}, { updateAutoPrepare: new Error('WORKER_CLOSED') }],
])('an install is refused with %s, and the till runs on (%#)', async (reason, changes, answers) => {
  const { install } = updater(changes, answers);
  expect(await install({ reason: 'user' })).toEqual({ ok: false, reason });
  expect(steps.filter((step) => !BEFORE_THE_END.includes(step))).toEqual([]);
  expect(await install({ reason: 'user' })).toEqual({ ok: false, reason }); // not "busy"
});

it('the till opens again when the installer does not start', async () => {
  const made = updater({ applyUpdate: () => Promise.reject(new Error('blocked')) });
  expect(await made.install({ reason: 'start' })).toEqual({ ok: false, reason: 'apply-failed' });
  expect(steps.slice(3)).toEqual(['installing', 'worker closes', 'error', 'restart']);
  expect(made.state).toBe('error');
});

it('a copy that never updates itself does not ask the worker', async () => {
  const off = updater({ plan: { enabled: false, reason: 'dev-profile', channel: 'stable' } });
  const refused = { ok: false, reason: 'dev-profile' };
  expect([await off.checkNow(), await off.install({ reason: 'user' }), await off.ready(), off.state]).toEqual([
    refused,
    refused,
    null,
    'off',
  ]);
  expect(steps).toEqual([]);
  expect(await updater({}, { updateAutoRun: new Error('WORKER_TIMEOUT') }).checkNow()).toEqual({
    ok: false,
    reason: 'check-failed',
  });
});

// The installer of this test is a shell script, which Windows does not run.
it.skipIf(process.platform === 'win32')('a start of the installer fails when it is blocked or ends with an error', async () => {
  const dir = fs.mkdtempSync(join(tmpdir(), 'installer-'));
  const program = (name: string, script: string, mode = 0o755) => {
    const file = join(dir, name);
    fs.writeFileSync(file, `#!/bin/sh\n${script}\n`, { mode });
    return file;
  };
  await startInstaller(spawn, program('good.exe', 'echo "$@" > "$0.called"; sleep 1'));
  expect(fs.readFileSync(join(dir, 'good.exe.called'), 'utf8')).toBe('/S --updated --force-run\n');
  await expect(startInstaller(spawn, program('blocked.exe', '', 0o644))).rejects.toMatchObject({ code: 'EACCES' });
  await expect(startInstaller(spawn, program('broken.exe', 'exit 2'))).rejects.toThrow('(2)');
  fs.rmSync(dir, { recursive: true });
});
