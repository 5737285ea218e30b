// Roles, and the rights that there are. The till holds no list of rights of its own.

import { type JsonRecord, numberOf, recordsOf, text, textOf } from '../../values.ts';

export interface Right {
  readonly code: string;
  /** As the server words it. */
  readonly title: string;
}

export interface RightGroup {
  readonly name: string;
  readonly rights: readonly Right[];
}

export type Role = Readonly<{
  roleId: number;
  name: string;
  description: string;
  codes: readonly string[];
  /** Built in: nobody changes it. */
  isSystem: boolean;
}>;

export const readRole = ({ roleId, roleName, roleDesc, functionCode, isSystem }: JsonRecord): Role => ({
  roleId: numberOf(roleId),
  name: text(roleName) ?? '',
  description: text(roleDesc) ?? '',
  codes: textOf(functionCode)
    .split(',')
    .map((code) => code.trim())
    .filter((code) => code !== ''),
  isSystem: isSystem === true,
});

export const readRightGroup = ({ name, listActions }: JsonRecord): RightGroup => ({
  name: text(name) ?? '',
  rights: recordsOf(listActions).map(({ functionCode, title }) => ({
    code: text(functionCode) ?? '',
    title: text(title) ?? text(functionCode) ?? '',
  })),
});
