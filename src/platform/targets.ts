// Every page, worker and pop-up bubble that the browser creates is reported here and paused before its code runs. A page that we
// have asked for is returned still paused, so that guards and scripts can be installed first; any other page is closed without
// ever running.

import { within } from './browserProcess.ts';
import type { Client, EventData, Session } from './pipeClient.ts';
import type { PlatformOptions } from './types.ts';

export interface Attached extends Session {
  readonly id: string;
  readonly targetId: string;
  /** Lets the page run. Call it only when all guards are installed. */
  resume(): Promise<void>;
  /** Resolves when the page is gone, whoever closed it; 'browser': its whole browser has ended. */
  readonly gone: Promise<'closed' | 'browser'>;
}

export interface Targets {
  /** Resolves with the next page that is created. Call it before you create the page, and create one at a time. */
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
    client.send('Target.closeTarget', { targetId: info.targetId }).catch(() => {}); // closed already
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
    // Bubbles, print boxes and workers must not stay paused, or the browser hangs.
    if (targetInfo.type !== 'page' || targetInfo.url.startsWith('devtools:')) {
      resume().catch(() => {}); // closed already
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

  // The developer tools are first reported as another type and only later become a page.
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
