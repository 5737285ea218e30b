import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { type Environment, loadProfile } from '../core/config/runProfile.ts';
import { openFake } from '../platform/index.ts';
import { createOwnerSwitches, profileEnv, readOwnerFlags, serverChoices } from './ownerSwitches.ts';

const HERE = 'http://localhost:5164';
const BY_NUMBER = 'http://127.0.0.1:5164';

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'owner-'));
  file = join(folder, 'owner-flags.json');
});
afterEach(() => rmSync(folder, { recursive: true }));

function open(env: Environment = {}, unsent = 0) {
  const platform = openFake();
  let restarts = 0;
  const switches = createOwnerSwitches({
    profile: loadProfile(env),
    env,
    file,
    dialogs: platform.dialogs,
    appWindow: () => null,
    unsent: () => unsent,
    async restart() {
      restarts += 1;
    },
    now: () => Date.UTC(2026, 0, 5, 9),
  });
  return { ...switches, platform, restarts: () => restarts };
}

it('another server that was chosen and confirmed is used from the next start on', async () => {
  const owner = open();
  owner.platform.answers.box.push(2, 1);
  await owner.chooseServer();
  expect(owner.restarts()).toBe(1);
  expect(readFileSync(file, 'utf8')).toBe(
    `{\n  "pushEnabled": false,\n  "changedAt": "2026-01-05T09:00:00.000Z",\n  "apiOrigin": "${BY_NUMBER}"\n}`,
  );
  expect(readdirSync(folder)).toEqual(['owner-flags.json']);
  expect(loadProfile(profileEnv({}, readOwnerFlags(file))).apiOrigin).toBe(BY_NUMBER);
});

it.each<[string, number[], number]>([
  ['is cancelled', [0], 0],
  ['names the server that runs now', [1], 0],
  ['is not confirmed', [2, 0], 0],
  ['would leave bills behind', [2, 1], 1],
])('nothing changes when the choice %s', async (_what, answers, unsent) => {
  const owner = open({}, unsent);
  owner.platform.answers.box.push(...answers);
  await owner.chooseServer();
  expect([owner.restarts(), readdirSync(folder)]).toEqual([0, []]);
});

it('uploading is switched without touching the chosen server', async () => {
  writeFileSync(file, JSON.stringify({ apiOrigin: `${BY_NUMBER}/path`, pushEnabled: 'yes' }));
  const owner = open();
  owner.platform.answers.box.push(1);
  await owner.togglePush();
  expect(readOwnerFlags(file)).toMatchObject({ pushEnabled: true, apiOrigin: BY_NUMBER });
});

it.each([['[]'], ['{'], ['{"apiOrigin":"ftp://x","pushEnabled":1}']])('the owner’s settings file %s changes nothing', (text) => {
  writeFileSync(file, text);
  expect(readOwnerFlags(file)).toEqual({ pushEnabled: false });
});

it('servers on other computers are offered only with the owner’s approval', () => {
  const ZELMAR_ALLOWED_ORIGINS = `${HERE}/, nonsense, https://uat.example/api`;
  expect(serverChoices({ ZELMAR_ALLOWED_ORIGINS })).toEqual([HERE, BY_NUMBER]);
  expect(serverChoices({ ZELMAR_ALLOWED_ORIGINS, ZELMAR_OWNER_ONLINE_OK: '1' })).toEqual([
    HERE,
    BY_NUMBER,
    'https://uat.example',
  ]);
});
