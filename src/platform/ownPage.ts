// A page of the platform layer itself: a box, or a document to print. The browser loads its text from a private address, so its
// length is not limited; every other request is only answered when the program's rules allow it.

import { createAddresses } from './addresses.ts';
import { within } from './browserProcess.ts';
import type { Session } from './pipeClient.ts';
import { guardRequests } from './requests.ts';
import type { PlatformOptions } from './types.ts';

export interface OwnPageOptions {
  /** A host of its own keeps storage and zoom apart from all other pages. */
  readonly host: string;
  readonly html: string;
  /** Decides about pictures, fonts and the like. The program's own files are served from the page's host. */
  readonly requests: Pick<PlatformOptions, 'rules' | 'schemes' | 'outer'>;
  readonly targetId: string;
  readonly log: PlatformOptions['log'];
}

/** Call it before the page runs. Returns a function that loads the page and resolves when it has loaded. */
export async function prepareOwnPage(page: Session, o: OwnPageOptions): Promise<(ms: number) => Promise<void>> {
  const origin = `https://${o.host}.invalid`;
  const address = `${origin}/`;
  const { rules, schemes, outer } = o.requests;
  const { toOuter } = createAddresses(outer, origin);
  const text = async () => ({
    status: 200,
    headers: { 'content-type': 'text/html; charset=utf-8' },
    body: Buffer.from(withInnerHead(o.html, outer, origin)),
  });
  await Promise.all([
    page.send('Page.enable'),
    page.send('Page.setLifecycleEventsEnabled', { enabled: true }),
    guardRequests(page, {
      addresses: { toInner: (url) => url, toOuter: (url) => (url === address ? url : toOuter(url)) },
      schemes: { ...schemes, https: text },
      rules: {
        request: (url, type) => {
          if (url === address) return { action: 'allow' };
          const decision = rules.request(url, type);
          const target = decision.action === 'redirect' ? decision.url : url;
          return target.startsWith('https:') ? { action: 'cancel' } : decision;
        },
      },
      log: o.log,
      mainFrameId: o.targetId,
    }),
  ]);
  return (ms) => load(page, address, ms);
}

/** A content policy in the head names the program's files by their outer address. The browser only knows the inner one. */
function withInnerHead(html: string, outer: string, origin: string): string {
  const end = html.indexOf('</head>');
  return end < 0 ? html : html.slice(0, end).replaceAll(outer, origin) + html.slice(end);
}

async function load(page: Session, url: string, ms: number): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  const standing = new Set<string>(); // documents that have loaded; the start page's own "load" may come late
  let wanted: string | undefined;
  const off = page.on('Page.lifecycleEvent', ({ name, loaderId }) => {
    if (name !== 'load') return;
    standing.add(loaderId);
    if (loaderId === wanted) resolve();
  });
  const navigate = async () => {
    const { loaderId, errorText } = await page.send('Page.navigate', { url });
    if (errorText || loaderId === undefined) throw new Error(`The page did not load: ${errorText ?? 'no document'}.`);
    wanted = loaderId;
    if (standing.has(loaderId)) resolve();
    await promise;
  };
  await within(ms, navigate()).finally(off);
}

/** Returns the script's value, or what its promise resolves to. */
export async function runScript(page: Session, expression: string): Promise<unknown> {
  const answer = page.send('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true });
  const { result, exceptionDetails } = await answer;
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result.value;
}
