// Every request of a page is stopped here before it leaves the browser: the program's rules decide about it, and allowed requests
// are answered by the program itself. The browser has no network access of its own.

import type { Addresses } from './addresses.ts';
import type { EventData, Session } from './pipeClient.ts';
import type { PlatformOptions, Rules, SchemeHandler } from './types.ts';

export interface RequestOptions {
  readonly addresses: Addresses;
  readonly schemes: Record<string, SchemeHandler>;
  readonly rules: Pick<Rules, 'request'>;
  readonly log: PlatformOptions['log'];
  /** Whether this frame may go to this address. Without this function, every frame may. */
  readonly navigate?: (url: string, frameId: string) => boolean;
  /** Answers private addresses of the platform layer; returns null for all others. */
  readonly own?: (url: string, frameId: string) => Promise<OwnAnswer> | null;
  readonly mainFrameId: string;
}

export interface OwnAnswer {
  readonly status: number;
  readonly text: string;
}

type Paused = EventData<'Fetch.requestPaused'>;
type Answer = Awaited<ReturnType<SchemeHandler>>;

// The browser denies these by default; this header also keeps a hijacked page from asking the user for them.
const PERMISSIONS_POLICY =
  'camera=(), microphone=(), geolocation=(), clipboard-read=(), display-capture=(), bluetooth=(), usb=(), serial=(), hid=()';

/** Call it while the page is still paused; resolves when the guard is active. */
export async function guardRequests(session: Session, o: RequestOptions): Promise<void> {
  const { addresses, schemes, rules, log } = o;

  const fail = (requestId: string, errorReason: 'Aborted' | 'BlockedByClient' | 'InternetDisconnected') =>
    session.send('Fetch.failRequest', { requestId, errorReason });

  const fulfil = (requestId: string, { status, headers, body }: Answer) =>
    session.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: status,
      responseHeaders: Object.entries(headers).map(([name, value]) => ({ name, value })),
      body: Buffer.from(body.buffer, body.byteOffset, body.byteLength).toString('base64'),
    });

  async function fromHandler(url: string, request: Paused['request']): Promise<Answer | null> {
    const handler = schemes[url.slice(0, url.indexOf(':'))];
    if (!handler) return null;
    try {
      return await handler({ url, method: request.method, headers: request.headers });
    } catch (error) {
      log('request.failed', { url, error: String(error) });
      return { status: 500, headers: { 'content-type': 'text/plain' }, body: new Uint8Array() };
    }
  }

  async function answer({ requestId, request, resourceType, frameId }: Paused): Promise<unknown> {
    const own = o.own?.(request.url, frameId);
    if (own) {
      const { status, text } = await own;
      const headers = { 'content-type': 'text/plain; charset=utf-8', 'cache-control': 'no-store' };
      return fulfil(requestId, { status, headers, body: Buffer.from(text) });
    }

    const url = addresses.toOuter(request.url);
    const wholeUrl = url + (request.urlFragment ?? ''); // an outside page may need the part behind "#"; our own handlers never do
    const isDocument = resourceType === 'Document';
    const isMainDocument = isDocument && frameId === o.mainFrameId;
    // Only "Aborted" keeps the current page; any other reason replaces it with the browser's error page.
    if (isDocument && o.navigate && !o.navigate(wholeUrl, frameId)) return fail(requestId, 'Aborted');
    const decision = rules.request(url, resourceType.toLowerCase());
    if (decision.action === 'cancel') return fail(requestId, isMainDocument ? 'Aborted' : 'BlockedByClient');

    const found = await fromHandler(decision.action === 'redirect' ? decision.url : url, request);
    if (!found) return fail(requestId, 'InternetDisconnected');
    if (!isMainDocument) return fulfil(requestId, found);
    return fulfil(requestId, { ...found, headers: { ...found.headers, 'permissions-policy': PERMISSIONS_POLICY } });
  }

  session.on('Fetch.requestPaused', (paused) => {
    answer(paused).catch((error: unknown) => {
      log('request.unanswered', { url: paused.request.url.slice(0, 200), error: String(error) });
      fail(paused.requestId, 'Aborted').catch(() => {}); // the page has cancelled the request
    });
  });
  await session.send('Fetch.enable', { patterns: [{ urlPattern: '*' }] });
}
