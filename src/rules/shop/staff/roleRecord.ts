// Roles, and the rights that there are. The till holds no list of rights of its own.

import { codesIn } from '../../session/permissions.ts';
import { type JsonRecord, numberOf, recordsOf, text, trimmedTextOf } from '../../values.ts';

export type Role = ReturnType<typeof readRole>;
export const readRole = ({ roleId, roleName, roleDesc, functionCode, isSystem }: JsonRecord) => ({
  roleId: numberOf(roleId),
  name: trimmedTextOf(roleName),
  description: trimmedTextOf(roleDesc),
  codes: codesIn(functionCode),
  /** Built in: nobody changes it. */
  isSystem: isSystem === true,
});

export type RightGroup = ReturnType<typeof readRightGroup>;
export const readRightGroup = ({ name, listActions }: JsonRecord) => ({
  name: trimmedTextOf(name),
  rights: recordsOf(listActions).map(({ functionCode, title }) => ({
    code: trimmedTextOf(functionCode),
    /** As the server words it. */
    title: text(title) ?? text(functionCode) ?? '',
  })),
});
