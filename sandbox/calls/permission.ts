// Who may do what: codes are held by roles, the owner's role holds everything.

import type { Right } from '../../src/contracts/rights.ts';
import { holdsAny } from '../../src/rules/session/permissions.ts';
import type { Cloud } from '../state/cloud.ts';
import type { User } from '../state/records.ts';

const REPORT = /^ACCESS_REPORT_/;

export function permissionsOf(cloud: Cloud, user: User): string {
  return cloud.roles.get(user.roleId)?.functionCode ?? '';
}

/** Whether the user holds at least one of the codes; the right to all reports opens each of them. */
export function mayAny(cloud: Cloud, user: User, codes: readonly Right[]): boolean {
  const wanted: readonly Right[] = codes.some((code) => REPORT.test(code)) ? [...codes, 'ACCESS_REPORT_VIEW'] : codes;
  return holdsAny({ permissions: permissionsOf(cloud, user).split(','), roleId: user.roleId }, wanted);
}
