// Every page, worker and bubble that the browser makes arrives here paused, before its first line has run. A page that
// somebody waits for is handed over still paused, so that guards and scripts stand first; a page that nobody asked for
// never gets to run at all.

import { within } from './browserProcess.ts';
import type { Client, EventData, Session } from './pipeClient.ts';
import type { PlatformOptions } from './types.ts';

export interface Attached extends Session {
  readonly id: string;
  readonly targetId: string;
  /** Lets the page run; only when all its guards stand. */
  resume(): Promise<void>;
  /** Settles when the page is gone, whoever closed it; 'browser': its whole browser went. */
  readonly gone: Promise<'closed' | 'browser'>;
}

export interface Targets {
  /** The next page that arrives. Ask before you cause it, and cause one at a time. */
  nextPage(ms: number): Promise<Attached>;
}

export interface TargetOptions {
  readonly devTools: boolean;
  readonly log: PlatformOptions['log'];
}

type TargetInfo = EventData<'Target.attachedToTarget'>['targetInfo'];

export async function watchTargets(client: Client, o: TargetOptions): Promise<Targets> {
  const waiting: ((page: Attached) => void)[] = [];

  const close = (info: TargetInfo) => {
    o.log('page.unasked', { type: info.type, url: info.url.slice(0, 200) });
    client.send('Target.closeTarget', { targetId: info.targetId }).catch(() => {}); // gone by itself
  };
  const isForbiddenTool = (info: TargetInfo) => info.url.startsWith('devtools:') && !o.devTools;

  client.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
    const session = client.session(sessionId);
    const resume = async () => {
      await session.send('Runtime.runIfWaitingForDebugger');
    };
    if (isForbiddenTool(targetInfo)) {
      close(targetInfo);
      return;
    }
    // Bubbles, print boxes and workers hang the browser when they are left paused.
    if (targetInfo.type !== 'page' || targetInfo.url.startsWith('devtools:')) {
      resume().catch(() => {}); // gone by itself
      return;
    }
    // A page with an opener was made by another page, never by us.
    const take = targetInfo.openerId === undefined ? waiting.shift() : undefined;
    if (!take) {
      close(targetInfo);
      return;
    }
    const gone = new Promise<'closed' | 'browser'>((resolve) => {
      const end = (how: 'closed' | 'browser') => {
        for (const off of offs) off();
        resolve(how);
      };
      const offs = [
        client.on('Target.detachedFromTarget', (e) => e.sessionId === sessionId && end('closed')),
        client.on('Target.targetDestroyed', (e) => e.targetId === targetInfo.targetId && end('closed')),
      ];
      client.closed.then(() => end('browser'));
    });
    take(Object.freeze({ ...session, id: sessionId, targetId: targetInfo.targetId, resume, gone }));
  });

  // The developer tools arrive as something else and only then turn into a page.
  client.on('Target.targetInfoChanged', ({ targetInfo }) => {
    if (isForbiddenTool(targetInfo)) close(targetInfo);
  });

  await client.send('Target.setDiscoverTargets', { discover: true });
  await client.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: true, flatten: true });

  return Object.freeze<Targets>({
    nextPage: (ms) => {
      let take: (page: Attached) => void = () => {};
      const page = new Promise<Attached>((resolve) => {
        take = resolve;
      });
      waiting.push(take);
      return within(ms, page).catch((error: unknown) => {
        const place = waiting.indexOf(take);
        if (place !== -1) waiting.splice(place, 1);
        throw error;
      });
    },
  });
}
