// Who works in the shop, and what each role may do.

import { readEmployee } from '../../../rules/shop/staff/employeeRecord.ts';
import { type RightGroup, type Role, readRightGroup, readRole } from '../../../rules/shop/staff/roleRecord.ts';
import { type JsonRecord, recordsOf } from '../../../rules/values.ts';
import { listIn } from './answer.ts';
import type { ApiClient } from './apiClient.ts';

export type StaffCalls = ReturnType<typeof createStaffCalls>;

export interface Roles {
  readonly roles: readonly Role[];
  /** Every right that a role can hold; null where the answer doesn't tell. */
  readonly groups: readonly RightGroup[] | null;
}

const rolesIn = ({ role, accessCode }: JsonRecord): Roles => ({
  roles: recordsOf(role).map(readRole),
  groups: Array.isArray(accessCode) ? recordsOf(accessCode).map(readRightGroup) : null,
});

export const createStaffCalls = ({ apiGet, apiGetNow, apiPost, apiPut, apiDelete }: ApiClient) =>
  Object.freeze({
    listEmployees: async () => listIn(await apiGet('/v3/Employee/list'), readEmployee),
    listEmployeesNow: async () => listIn(await apiGetNow('/v3/Employee/list'), readEmployee),
    createEmployee: (employee: object) => apiPost('/v3/Employee/Create', employee),
    updateEmployee: (employee: object) => apiPut('/v3/Employee/Update', employee),
    resetEmployeePassword: (employee: object) => apiPut('/v3/Employee/ResetPassword', employee),
    deleteEmployee: (employee: object) => apiDelete('/v3/Employee/Delete', employee),
    listRoles: async () => rolesIn(await apiGet('/V1/Role/list')),
    listRolesNow: async () => rolesIn(await apiGetNow('/V1/Role/list')),
    createRole: (role: object) => apiPost('/V1/Role/Create', role),
    updateRole: (role: object) => apiPut('/V1/Role/Update', role),
    deleteRole: (role: object) => apiDelete('/V1/Role/Delete', role),
  });
