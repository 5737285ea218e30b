// Who works in the shop, and what each role may do.

import type { ApiClient } from './apiClient.ts';

export type StaffCalls = ReturnType<typeof createStaffCalls>;

export const createStaffCalls = ({ apiGet, apiGetNow, apiPost, apiPut, apiDelete }: ApiClient) =>
  Object.freeze({
    listEmployees: () => apiGet('/v3/Employee/list'),
    listEmployeesNow: () => apiGetNow('/v3/Employee/list'),
    createEmployee: (employee: object) => apiPost('/v3/Employee/Create', employee),
    updateEmployee: (employee: object) => apiPut('/v3/Employee/Update', employee),
    resetEmployeePassword: (employee: object) => apiPut('/v3/Employee/ResetPassword', employee),
    deleteEmployee: (employee: object) => apiDelete('/v3/Employee/Delete', employee),
    /** With every right that a role can hold. */
    listRoles: () => apiGet('/V1/Role/list'),
    listRolesNow: () => apiGetNow('/V1/Role/list'),
    createRole: (role: object) => apiPost('/V1/Role/Create', role),
    updateRole: (role: object) => apiPut('/V1/Role/Update', role),
    deleteRole: (role: object) => apiDelete('/V1/Role/Delete', role),
  });
