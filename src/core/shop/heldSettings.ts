// The shop's settings when the server does not answer, and no answer to a page was ever kept: those that came with the sign-in or the last
// full pull. Without them a till on a slow line would sell in rupees with two decimals all day. Asked for these alone, it tells them at once.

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
