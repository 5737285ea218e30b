import { describe, expect, it, test } from 'vitest';
import { ADMIN_ROLE_ID, type Session, SessionState } from '../../contracts/session.ts';
import { capabilityAllows, DESTRUCTIVE, MAX_REQUEST_BYTES, MAX_URL_LENGTH, validateRequest } from './pageRequests.ts';
import { ROUTES } from './routeTable.ts';

const check = (request: unknown) => validateRequest(request, { routeTable: ROUTES });
const customers = { method: 'GET', url: '/v3/Customer/list' };
const shiftClose = { method: 'PUT', url: '/V3/Shift/Close' };
const cycle: Record<string, unknown> = {};
cycle.self = cycle;

describe('a request of a page', () => {
  test.each<[string, unknown]>([
    ['not-an-object', null],
    ['not-an-object', [customers]],
    ['not-an-object', new Map()],
    ['unknown-field', { ...customers, headers: {} }],
    ['method-not-allowed', { url: customers.url }],
    ['method-not-allowed', { ...customers, method: 'HEAD' }],
    ['url-missing', { method: 'GET' }],
    ['url-too-long', { method: 'GET', url: `/v1/${'x'.repeat(MAX_URL_LENGTH - 3)}` }],
    ['url-control-char', { method: 'GET', url: '/v3/Customer/list?q=a b' }],
    ['url-absolute', { method: 'GET', url: 'ftp://x/v1/y' }],
    ['url-not-relative', { method: 'GET', url: '//x/v1/y' }],
    ['url-backslash', { method: 'GET', url: '/v3/Customer/list?q=\\' }],
    ['url-at-sign', { method: 'GET', url: '/v1/a@b' }],
    ['url-encoded-traversal', { method: 'GET', url: '/v1/a/%2E%2E/b' }],
    ['url-traversal', { method: 'GET', url: '/v1/a/../b' }],
    ['url-double-slash', { method: 'GET', url: '/v1//b' }],
    ['url-not-api-path', { method: 'GET', url: '/api/v1/x' }],
    ['url-not-api-path', { method: 'GET', url: '/v12/' }],
    ['params-not-object', { ...customers, params: [1] }],
    ['not-serialisable', { ...shiftClose, data: cycle }],
    ['not-serialisable', { ...shiftClose, data: 1n }],
    ['unknown-route', { method: 'GET', url: '/v1/Desktop/SyncProblems/Discard' }],
    ['unknown-route', { method: 'GET', url: '/v9/Secret/list' }],
  ])('is refused: %s', (reason, request) => {
    expect(check(request)).toEqual({ ok: false, reason });
  });

  test.each<[object, object]>([
    [
      { ...shiftClose, method: 'put', params: null, data: null },
      { ...shiftClose, data: null },
    ],
    [
      { method: 'GET', url: '/v3/Customer/list?q=a@b%2f', params: { page: 1 } },
      { method: 'GET', url: '/v3/Customer/list?q=a@b%2f', params: { page: 1 } },
    ],
  ])('is passed on in its normal form', (request, value) => {
    expect(check(request)).toEqual({ ok: true, value, destructive: null, desktop: null });
  });

  it('may have 5 MiB as UTF-8, and not a byte more', () => {
    const room = MAX_REQUEST_BYTES - shiftClose.url.length - 2; // the quotes of the JSON text
    const halves = Math.floor(room / 2);
    const data = 'é'.repeat(halves) + 'x'.repeat(room - halves * 2);
    expect(check({ ...shiftClose, data }).ok).toBe(true);
    expect(check({ ...shiftClose, data: `${data}x` })).toEqual({ ok: false, reason: 'too-large' });
  });

  it('may be an action of the program itself, which never reaches the server', () => {
    const request = { method: 'POST', url: '/v1/desktop/syncproblems/export/?x=1' };
    expect(check(request)).toMatchObject({ ok: true, destructive: { action: 'exportSyncProblems' }, desktop: null });
    expect(check({ method: 'GET', url: '/v1/Desktop/Permission/BillReprint' })).toMatchObject({
      ok: true,
      destructive: null,
      desktop: { action: 'billReprintAllowed' },
    });
  });
});

describe('the right to discard or export unsent items', () => {
  const [discard, saveList] = DESTRUCTIVE;
  const cashier: Session = {
    userId: 2,
    businessId: 7,
    orgKey: 'org',
    channelDeviceId: '',
    permissions: ['ACCESS_POS'],
    roleId: 3,
    state: SessionState.Active,
  };
  const manager: Session = { ...cashier, permissions: ['access_setting_edit_pos'] };
  const owner: Session = { ...cashier, permissions: [], roleId: ADMIN_ROLE_ID };

  it.each([
    [discard, owner, undefined, true],
    [discard, owner, 8, false],
    [discard, manager, '7', true],
    [discard, cashier, 7, false],
    [saveList, cashier, 7, true],
    [saveList, cashier, 8, false],
    [saveList, null, 7, false],
  ])('depends on the user and the business (case %#)', (action, session, rowsBusinessId, allowed) => {
    expect(capabilityAllows(action, session, rowsBusinessId)).toBe(allowed);
  });
});
