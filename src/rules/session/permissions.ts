// Decides whether a user holds a right. The server's own matching rules are applied on this computer, because the answer is
// needed offline.

import type { Right } from '../../contracts/rights.ts';
import { ADMIN_ROLE_ID, type Session } from '../../contracts/session.ts';

const GRANT_ALL = ['ALL', 'ADMIN'];
const PREFIX = 'ACCESS_';
/** A held code with one of these endings grants the code without it, never the reverse. */
const SPLIT_SUFFIXES = ['', '_POS', '_BACK_OFFICE'];
const ALIASES: ReadonlyMap<string, readonly string[]> = new Map([['ACCESS_BUSINESS_EDIT', ['ACCESS_SETTING_EDIT']]]);

const normal = (code: unknown) => (code ? String(code).trim().toUpperCase() : '');

/** The codes in a text such as "a, b", as the server writes them. */
export const codesIn = (text: unknown): readonly string[] =>
  String(text ?? '')
    .split(',')
    .map((code) => code.trim())
    .filter((code) => code !== '');

export function toCodeSet(held: unknown): ReadonlySet<string> {
  if (!Array.isArray(held) && !(held instanceof Set)) return new Set();
  return new Set([...held].map(normal).filter((code) => code !== ''));
}

const isAdmin = (roleId: unknown) => roleId != null && Number(roleId) === ADMIN_ROLE_ID;

function grants(codes: ReadonlySet<string>, code: unknown): boolean {
  if (GRANT_ALL.some((all) => codes.has(all))) return true;
  const wanted = normal(code);
  if (wanted === '') return false;
  const bases = [wanted, ...(ALIASES.get(wanted) ?? []), ...(wanted.startsWith(PREFIX) ? [] : [PREFIX + wanted])];
  return bases.some((base) => SPLIT_SUFFIXES.some((suffix) => codes.has(base + suffix)));
}

export function matchesPermission(held: unknown, code: unknown, roleId: unknown): boolean {
  return isAdmin(roleId) || grants(toCodeSet(held), code);
}

/** True when the session holds at least one of the codes; no codes means no check. */
export function holdsAny(
  session: Pick<Session, 'permissions' | 'roleId'> | null | undefined,
  anyOf: readonly Right[] | null | undefined,
): boolean {
  if (!anyOf || anyOf.length === 0) return true;
  if (!session) return false;
  if (isAdmin(session.roleId)) return true;
  const codes = toCodeSet(session.permissions);
  return anyOf.some((code) => grants(codes, code));
}
