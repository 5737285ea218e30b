// Counts the rights of a role, adds some and removes them.

import type { RightGroup } from '../../../../rules/shop/staff/roleRecord.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';

/** Rights whose names come from the till's own texts instead of the server. */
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
