// An employee in the form that all screens use.

import { idParam, type JsonRecord, numberOf, text, trimmedTextOf } from '../../values.ts';

export type Employee = ReturnType<typeof readEmployee>;
export const readEmployee = (record: JsonRecord) => ({
  employeeId: numberOf(record.employeeId),
  name: trimmedTextOf(record.displayName),
  email: trimmedTextOf(record.email),
  /** Without the country's code. */
  mobileNumber: trimmedTextOf(record.mobileNumber),
  roleId: numberOf(record.roleId),
  roleName: trimmedTextOf(record.roleName),
  status: numberOf(record.status),
  businessIds: trimmedTextOf(record.businessIds)
    .split(',')
    .map(idParam)
    .filter((id) => id !== null),
  modifiedDate: text(record.modifiedDate),
});
