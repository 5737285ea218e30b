// Who works in the shop.

import type { ApiClient } from './apiClient.ts';

export type StaffCalls = ReturnType<typeof createStaffCalls>;

export const createStaffCalls = ({ apiGet, apiPost, apiPut, apiDelete }: ApiClient) =>
  Object.freeze({
    listEmployees: () => apiGet('/v3/Employee/list'),
    createEmployee: (employee: object) => apiPost('/v3/Employee/Create', employee),
    updateEmployee: (employee: object) => apiPut('/v3/Employee/Update', employee),
    resetEmployeePassword: (employee: object) => apiPut('/v3/Employee/ResetPassword', employee),
    deleteEmployee: (employee: object) => apiDelete('/v3/Employee/Delete', employee),
  });
