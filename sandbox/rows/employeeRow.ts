import { type JsonRecord, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import type { Business, User } from '../state/records.ts';

export const EmployeeStatus = Object.freeze({ Active: 1, Blocked: 2 });

/** Everybody who works for the owner of this business. */
export function staffOf(cloud: Cloud, business: Business): User[] {
  return [...cloud.users.values()].filter(({ orgKey, removed }) => orgKey === business.orgKey && !removed);
}

export function employeeRow(cloud: Cloud, user: User): JsonRecord {
  return {
    employeeId: user.userId,
    displayName: user.userName,
    email: user.email,
    mobileNumber: user.mobileNumber,
    roleId: user.roleId,
    roleName: cloud.roles.get(user.roleId)?.roleName ?? '',
    status: user.blocked ? EmployeeStatus.Blocked : EmployeeStatus.Active,
    businessIds: user.businessIds.join(','),
    modifiedDate: utcStamp(user.modifiedAt),
  };
}
