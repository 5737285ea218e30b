import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openTestSite, type TestSite } from './testSite.ts';

let site: TestSite;
beforeAll(async () => {
  process.env.ZELMAR_HEADLESS = '1';
  site = await openTestSite();
});
afterAll(() => site?.platform.close());

// WebRTC packets pass neither the request guard nor the page's content policy.
test('a page cannot reach another computer with a WebRTC call', async () => {
  const server = createSocket('udp4').bind(0, '127.0.0.1');
  await once(server, 'listening');
  const packets: Buffer[] = [];
  server.on('message', (packet) => packets.push(packet));
  const page = await site.platform.printing.document('<!doctype html><p>Tea', 302, 30_000);
  const call = `(async () => {
    const call = new RTCPeerConnection({ iceServers: [{ urls: 'stun:127.0.0.1:${server.address().port}' }] });
    call.createDataChannel('shop');
    await call.setLocalDescription(await call.createOffer());
    await new Promise((done) => setTimeout(done, 1000));
    return call.iceGatheringState;
  })()`;
  expect(await page.run(call, 20_000)).toMatch(/gathering|complete/); // the page did try to connect
  expect(packets.length).toBe(0);
  await page.close();
  server.close();
});
