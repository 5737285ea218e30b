// What the server tells of roles and of the rights that there are. The till holds no list of rights of its own.

import { type JsonRecord, numberOf, recordsOf, text } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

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

export const roleOf = ({ roleId, roleName, roleDesc, functionCode, isSystem }: JsonRecord): Role => ({
  roleId: numberOf(roleId),
  name: text(roleName) ?? '',
  description: text(roleDesc) ?? '',
  codes: (text(functionCode) ?? '')
    .split(',')
    .map((code) => code.trim())
    .filter((code) => code !== ''),
  isSystem: isSystem === true,
});

export const rightGroupsOf = (accessCode: unknown): readonly RightGroup[] =>
  recordsOf(accessCode).map(({ name, listActions }) => ({
    name: text(name) ?? '',
    rights: recordsOf(listActions).map(({ functionCode, title }) => ({
      code: text(functionCode) ?? '',
      title: text(title) ?? text(functionCode) ?? '',
    })),
  }));

/** Rights that the till words itself. */
export const PERMISSION_LABEL_OVERRIDES: Readonly<Record<string, TextKey>> = Object.freeze({
  ACCESS_ONLINE_ORDER_VIEW: 'security.permOnlineOrdersView',
  ACCESS_ONLINE_ORDER_MANAGE: 'security.permOnlineOrdersManage',
  ACCESS_ONLINE_ORDER_CANCEL: 'security.permOnlineOrdersCancel',
});

export const codesOf = (groups: readonly RightGroup[]): readonly string[] => [
  ...new Set(groups.flatMap(({ rights }) => rights.map(({ code }) => code))),
];

export const howManyOf = (codes: readonly string[], chosen: readonly string[]): number =>
  codes.filter((code) => chosen.includes(code)).length;

/** New ones at the end: a role keeps the order in which its rights were given. */
export const withCodes = (chosen: readonly string[], codes: readonly string[]): readonly string[] => [
  ...new Set([...chosen, ...codes]),
];

export const withoutCodes = (chosen: readonly string[], codes: readonly string[]): readonly string[] =>
  chosen.filter((code) => !codes.includes(code));
