// Roles, and the rights that a role can have. The server sends both; the till has no list of rights to show.

import { codesIn } from '../../session/permissions.ts';
import { type JsonRecord, numberOf, recordsOf, text, trimmedTextOf } from '../../values.ts';

export type Role = ReturnType<typeof readRole>;
export const readRole = ({ roleId, roleName, roleDesc, functionCode, isSystem }: JsonRecord) => ({
  roleId: numberOf(roleId),
  name: trimmedTextOf(roleName),
  description: trimmedTextOf(roleDesc),
  codes: codesIn(functionCode),
  /** Built-in roles can't be changed. */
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
