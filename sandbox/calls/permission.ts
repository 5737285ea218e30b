// Who may do what: permissions belong to roles, and the owner's role has all of them.

import type { Right } from '../../src/contracts/rights.ts';
import { holdsAny } from '../../src/rules/session/permissions.ts';
import type { Cloud } from '../state/cloud.ts';
import type { User } from '../state/records.ts';

const REPORT = /^ACCESS_REPORT_/;

export function permissionsOf(cloud: Cloud, user: User): string {
  return cloud.roles.get(user.roleId)?.functionCode ?? '';
}

/** Whether the user has at least one of the permissions; the one for all reports includes each report. */
export function mayAny(cloud: Cloud, user: User, codes: readonly Right[]): boolean {
  const wanted: readonly Right[] = codes.some((code) => REPORT.test(code)) ? [...codes, 'ACCESS_REPORT_VIEW'] : codes;
  return holdsAny({ permissions: permissionsOf(cloud, user).split(','), roleId: user.roleId }, wanted);
}
