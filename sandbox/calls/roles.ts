// Roles and the codes they hold.

import type { JsonRecord } from '../../src/core/routes/rules/values.ts';
import { ACCESS_GROUPS } from '../demo/accessCodes.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Role } from '../state/records.ts';
import type { Endpoint } from './endpoint.ts';
import { success } from './replies.ts';

function roleRow({ roleId, roleName, roleDesc, functionCode, isSystem }: Role): JsonRecord {
  return { roleId, roleName, roleDesc, functionCode, isSystem };
}

export function roleCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'GET',
      pattern: '/V1/Role/list',
      run({ business }) {
        const role = [...cloud.roles.values()].filter(({ orgKey }) => orgKey === business.orgKey).map(roleRow);
        // The roles stand in `data` too: the check before a create is sent again reads only there.
        return success({ role, accessCode: ACCESS_GROUPS, data: role });
      },
    },
  ];
}
