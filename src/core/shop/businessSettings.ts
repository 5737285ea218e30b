// Answers with the shop's settings from the sign-in or the last full pull, when the server does not answer and no earlier answer
// was stored. Without them, a till on a slow connection would sell in rupees with two decimals all day. With `storedOnly` in the
// query, they are returned at once.

import { Entity } from '../../contracts/entities.ts';
import { success } from '../../rules/routes/replies.ts';
import { parseRecord } from '../../rules/values.ts';
import type { Handler, HandlerDeps } from '../routes/handlerTypes.ts';
import { needsInternet } from '../routes/routerReplies.ts';

export const createBusinessSettings =
  ({ repo }: Pick<HandlerDeps, 'repo'>): Handler =>
  ({ session: { businessId }, query }) => {
    const held = () => {
      const data = repo.list(Entity.Setting, { businessId }).map(({ json }) => parseRecord(json));
      return data.length > 0 ? { ...success({ data }), meta: { source: 'local', stale: true } as const } : null;
    };
    if (query.storedOnly) return held() ?? needsInternet();
    return { ok: true, passThrough: true, data: null, fallback: held };
  };
