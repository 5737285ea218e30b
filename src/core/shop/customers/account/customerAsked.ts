// Finds the customer whose account a page asks for, also by the id that the customer had before being uploaded.

import { Entity } from '../../../../contracts/entities.ts';
import { idParam } from '../../../../rules/values.ts';
import type { HandlerDeps, PassThroughAnswer } from '../../../routes/handlerTypes.ts';

export interface CustomerAsked {
  readonly uuid: string;
  /** Null until the customer is uploaded. */
  readonly serverId: number | null;
}

/** For customers who are not stored here: the server is asked; offline, its last answer is used. */
export const ASK_SERVER: PassThroughAnswer = Object.freeze({ ok: true, passThrough: true, kind: 'cache', data: null });

export function customerAsked({ repo, idMap }: Pick<HandlerDeps, 'repo' | 'idMap'>, param: unknown): CustomerAsked | null {
  const id = idParam(param);
  const row = id === null ? undefined : repo.getByAnyId(Entity.Customer, id);
  if (!row) return null;
  const serverId = row.serverId ?? idMap.serverIdOf(Entity.Customer, row.uuid);
  return { uuid: row.uuid, serverId: serverId !== null && serverId > 0 ? serverId : null };
}
