// Screens read the business settings and the user's permissions from the server. These answers also update the settings and the
// session on this computer: otherwise bills could be rounded to two decimals while the page shows three, and a cashier whose
// rights were changed would have to sign in again.

import type { Log } from '../../../contracts/log.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { pathOf } from '../../../rules/routes/matchRoute.ts';
import { isSuccess } from '../../../rules/routes/replies.ts';
import { businessDateFormatter, TIME_ZONE_KEY } from '../../../rules/session/businessDate.ts';
import { recordsOf } from '../../../rules/values.ts';
import { quietly } from '../../quietly.ts';
import { permissionsFromMyPermissions, samePermissionList, timeZoneOf } from '../authReplies.ts';
import type { SessionCore } from '../sessionCore.ts';
import { SESSION_KEY } from '../sessionHolder.ts';

export interface SessionWatch {
  /** Reads a reply on its way to a screen; never changes it. */
  observe(core: SessionCore, request: DesktopRequest | null, reply: RouterReply): void;
  /** True when the session's codes changed. */
  refreshPermissions(core: SessionCore, raw: unknown): boolean;
}

export function createSessionWatch(log: Log): SessionWatch {
  function refreshPermissions(core: SessionCore, raw: unknown): boolean {
    const read = permissionsFromMyPermissions(raw);
    const session = core.session.get();
    if (!read || !session || !core.session.isActive()) return false;
    const roleChanged = read.roleId !== null && read.roleId !== session.roleId;
    if (!roleChanged && samePermissionList(session.permissions, read.list)) return false;
    session.permissions = [...read.list];
    session.roleId = read.roleId ?? session.roleId;
    core.repos.kv.set(SESSION_KEY, JSON.stringify(session)); // in the form in which the session holder stores it
    log('auth-permissions-refreshed', { count: read.list.length, roleChanged });
    return true;
  }

  function observe(core: SessionCore, request: DesktopRequest | null, reply: RouterReply): void {
    if (request?.method !== 'GET' || !reply.ok || reply.meta?.source !== 'network') return;
    quietly(() => {
      switch (pathOf(request.url).toLowerCase()) {
        case '/v1/business/setting': {
          const zone = timeZoneOf(reply.data);
          if (zone !== null && businessDateFormatter(zone)) core.repos.kv.set(TIME_ZONE_KEY, zone);
          if (isSuccess(reply.data)) core.session.keepSettings(recordsOf(reply.data.data));
          break;
        }
        case '/v1/manage/mypermissions':
          refreshPermissions(core, reply.data);
          break;
      }
    });
  }

  return Object.freeze({ observe, refreshPermissions });
}
