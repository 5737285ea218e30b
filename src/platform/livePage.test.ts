import { PassThrough } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { createAddresses } from './addresses.ts';
import { preparePage } from './livePage.ts';
import { createPipeClient } from './pipeClient.ts';

/** A stand-in browser that aborts every load and reports the page's crash only afterwards, or never. */
async function open(diesAfterMs: number | null) {
  const [out, back] = [new PassThrough(), new PassThrough()];
  const client = createPipeClient(out, back, () => {});
  const say = (message: object) => back.write(`${JSON.stringify({ sessionId: 'page', ...message })}\0`);
  out.on('data', (sent: Buffer) => {
    for (const text of sent.toString().split('\0').filter(Boolean)) {
      const { id, method } = JSON.parse(text);
      if (method !== 'Page.navigate') {
        say({ id, result: {} });
        continue;
      }
      say({ id, result: { frameId: 'page', errorText: 'net::ERR_ABORTED' } });
      if (diesAfterMs !== null) setTimeout(() => say({ method: 'Inspector.targetCrashed' }), diesAfterMs);
    }
  });
  const addresses = createAddresses('app://till', 'https://till.localhost');
  const gone = new Promise<'closed'>(() => {});
  return preparePage({
    client,
    page: { ...client.session('page'), id: 'page', targetId: 'page', gone, resume: async () => {} },
    addresses,
    headless: true,
    requests: { addresses, schemes: {}, rules: { request: () => ({ action: 'allow' }) }, log: () => {}, navigate: () => true },
    emit: () => {},
    moved: () => {},
  });
}

test('an aborted load waits for the news that the page died, also when the computer clock is changed meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const live = await open(100);
  const loading = live.load('app://till/');
  setTimeout(() => vi.setSystemTime(Date.now() + 3_600_000), 20);
  await expect(loading.finally(vi.useRealTimers)).rejects.toThrow('net::ERR_ABORTED');
  expect(live.dead).toBe(true);
});

test.each([
  ['a page that died on its way', 100, true],
  ['a page that was kept from going there', null, false],
])('an aborted load tells whether the page is dead: %s', async (_what, diesAfterMs, dead) => {
  const live = await open(diesAfterMs);
  await expect(live.load('app://till/')).rejects.toThrow('net::ERR_ABORTED');
  expect(live.dead).toBe(dead);
});
