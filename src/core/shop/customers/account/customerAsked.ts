// Whose account a page asks for. It may still know him by the id that he had before his upload.

import { Entity } from '../../../../contracts/entities.ts';
import { idParam } from '../../../../rules/values.ts';
import type { HandlerDeps, PassThroughAnswer } from '../../../routes/handlerTypes.ts';

export interface CustomerAsked {
  readonly uuid: string;
  /** Null until he is uploaded: the server knows nothing of him. */
  readonly serverId: number | null;
}

/** For a customer whom this computer doesn't know; the last answer serves offline. */
export const ASK_SERVER: PassThroughAnswer = Object.freeze({ ok: true, passThrough: true, kind: 'cache', data: null });

export function customerAsked({ repo, idMap }: Pick<HandlerDeps, 'repo' | 'idMap'>, param: unknown): CustomerAsked | null {
  const id = idParam(param);
  const row = id === null ? undefined : repo.getByAnyId(Entity.Customer, id);
  if (!row) return null;
  const serverId = row.serverId ?? idMap.serverIdOf(Entity.Customer, row.uuid);
  return { uuid: row.uuid, serverId: serverId !== null && serverId > 0 ? serverId : null };
}
