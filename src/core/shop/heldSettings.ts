// What this computer holds of the shop's settings: the answer that the sign-in has had, or the last pull's. A page that has none yet takes
// them at once, however slow the line is.

import { Entity } from '../../contracts/entities.ts';
import { success } from '../../rules/routes/replies.ts';
import { parseRecord } from '../../rules/values.ts';
import type { Handler, HandlerDeps } from '../routes/handlerTypes.ts';

export const createBusinessSettings =
  ({ repo }: Pick<HandlerDeps, 'repo'>): Handler =>
  ({ session: { businessId }, query }) => {
    const held = () => {
      const reply = success({ data: repo.list(Entity.Setting, { businessId }).map(({ json }) => parseRecord(json)) });
      return { ...reply, meta: { ...reply.meta, stale: true } };
    };
    return query.storedOnly ? held() : { ok: true, passThrough: true, data: null };
  };
