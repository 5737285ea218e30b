import { createServer, type Server } from 'node:net';
import { afterAll, beforeAll, beforeEach, describe, expect, it, test } from 'vitest';
import { type GuardedPage, openGuardedPage } from '../../../test/support/guardedPage.ts';
import { IpcChannel } from '../../contracts/channels.ts';

// A page that an attacker has taken over tries to get out. Nobody outside may be reached, and the till must stay as it was.
let till: GuardedPage;
let outside: Server;
let callers = 0; // connections from a page that has got out
let port = 0;

beforeAll(async () => {
  outside = createServer((socket) => {
    callers += 1;
    socket.destroy();
  });
  await new Promise<void>((resolve) => outside.listen(0, '127.0.0.1', resolve));
  const address = outside.address();
  port = typeof address === 'object' && address ? address.port : 0;
  await fetch(`http://127.0.0.1:${port}/`).catch(() => {});
  if (callers !== 1) throw new Error('Nobody would notice a page that gets out');
  callers = 0;
  till = await openGuardedPage(`
    const outcome = (start) => new Promise((resolve) => {
      const end = (how) => () => resolve(how);
      start(end('open'), end('shut'));
      setTimeout(end('silent'), 10_000);
    });
    const element = (tag, set) => outcome((open, shut) =>
      document.head.append(Object.assign(document.createElement(tag), { onload: open, onerror: shut }, set)));
    const tried = (promise) => Promise.resolve().then(promise).then(() => 'open', () => 'shut');
    Object.assign(window, { outcome, element, tried, born: Math.random() });`);
});
afterAll(async () => {
  await till?.close();
  outside?.close();
});
beforeEach(() => {
  till.heard.length = 0;
  till.desk.calls.length = 0;
});

const inPage = (script: string) => till.page.evaluate(script);
const asked = () =>
  till.desk.calls.map(({ name, args }) => [name, ...args.slice(1).map((box) => (box as { message?: string }).message)]);

describe('a page that an attacker has taken over reaches nobody outside', () => {
  const to = (scheme: string, path = '/') => `${scheme}://127.0.0.1:PORT${path}`;

  test.each<[string, string]>([
    ['fetch', `tried(() => fetch('${to('http')}', { mode: 'no-cors' }))`],
    ['fetch from the API itself', `tried(() => fetch('https://api.shop.example/v3/Customer/list'))`],
    ['a socket', `outcome((open, shut) => { const s = new WebSocket('${to('ws')}'); s.onopen = open; s.onerror = shut; })`],
    [
      'a server’s events',
      `outcome((open, shut) => { const s = new EventSource('${to('http')}'); s.onopen = open; s.onerror = shut; })`,
    ],
    ['a picture', `element('img', { src: '${to('http', '/p.png')}' })`],
    ['a script', `element('script', { src: '${to('http', '/s.js')}' })`],
    ['a style sheet', `element('link', { rel: 'stylesheet', href: '${to('http', '/s.css')}' })`],
    ['a font', `tried(() => new FontFace('x', "url('${to('http', '/f.woff2')}')").load())`],
    [
      'a worker of its own',
      `outcome((open, shut) => {
        const worker = new Worker(URL.createObjectURL(new Blob(["fetch('http://127.0.0.1:PORT/'); postMessage(1)"])));
        worker.onmessage = open;
        worker.onerror = shut;
      })`,
    ],
  ])('with %s', async (_, script) => {
    expect(await inPage(script.replaceAll('PORT', String(port)))).not.toBe('open');
    expect(callers).toBe(0);
  });

  it('with link hints, pings, forms, frames or WebRTC calls', async () => {
    await inPage(`(async () => {
      const there = 'http://127.0.0.1:${port}/';
      for (const rel of ['prefetch', 'preconnect', 'dns-prefetch', 'prerender', 'preload'])
        document.head.append(Object.assign(document.createElement('link'), { rel, href: there, as: 'image' }));
      navigator.sendBeacon(there, 'x');
      const link = Object.assign(document.createElement('a'), { href: '#here', ping: there });
      document.body.append(link);
      link.click();
      const form = Object.assign(document.createElement('form'), { action: there, method: 'post' });
      document.body.append(form);
      form.submit();
      const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { src: there }));
      const call = new RTCPeerConnection({ iceServers: [{ urls: 'turn:127.0.0.1:${port}?transport=tcp', username: 'a', credential: 'b' }] });
      call.createDataChannel('x');
      await call.setLocalDescription(await call.createOffer());
      await new Promise((resolve) => setTimeout(resolve, 1500));
      call.close();
      frame.remove();
    })()`);
    expect(callers).toBe(0);
  });

  it('and cannot turn text into a script', async () => {
    const ran = await inPage(`(() => {
      document.body.insertAdjacentHTML('beforeend', '<img src=x onerror="window.ran = 1"><a id=run href="javascript:window.ran = 2">x</a>');
      document.head.append(Object.assign(document.createElement('script'), { textContent: 'window.ran = 3' }));
      document.getElementById('run').click();
      return new Promise((resolve) => setTimeout(() => resolve(window.ran ?? 0), 300));
    })()`);
    expect(ran).toBe(0);
  });
});

it('a page shows the shop’s pictures, which come from this computer, and no others', async () => {
  const show = (src: string) => inPage(`element('img', { src: '${src}' })`);
  expect(await show('https://photos.example/tea.png')).toBe('open');
  expect(await show('https://api.shop.example/logo.png')).toBe('open');
  expect(await show('https://tracker.example/pixel.gif')).toBe('shut');
  expect(till.pictures).toEqual(['https://photos.example/tea.png', 'https://api.shop.example/logo.png']);
});

it('a page may write to the clipboard, and has no other permission of the browser', async () => {
  const states = await inPage(`Promise.all(
    ['geolocation', 'notifications', 'camera', 'microphone', 'clipboard-read', 'clipboard-write', 'midi', 'storage-access'].map(async (name) => {
      const { state } = await navigator.permissions.query({ name }).catch(() => ({ state: 'unknown' }));
      return state === 'granted' ? name : null;
    }),
  )`);
  expect((states as (string | null)[]).filter(Boolean)).toEqual(['clipboard-write']);
  const devices = await inPage(`Promise.all([
    tried(() => navigator.mediaDevices.getUserMedia({ audio: true })),
    tried(() => navigator.mediaDevices.getDisplayMedia()),
    tried(() => navigator.clipboard.readText()),
    tried(() => navigator.bluetooth.requestDevice({ acceptAllDevices: true })),
    tried(() => navigator.usb.requestDevice({ filters: [] })),
    tried(() => navigator.serial.requestPort()),
    tried(() => new Promise((resolve, reject) => navigator.geolocation.getCurrentPosition(resolve, reject))),
    tried(async () => { if (await Notification.requestPermission() !== 'granted') throw 0; }),
  ])`);
  expect(devices).toEqual(Array(8).fill('shut'));
});

describe('a page that wants to leave', () => {
  const stillThere = async (script: string) => {
    const born = await inPage('born');
    await inPage(`${script}; 0`);
    await new Promise((resolve) => setTimeout(resolve, 300)); // by then, a page that navigates away is gone
    expect(await inPage('born')).toBe(born);
  };

  it('stays, and the user is told why', async () => {
    await stillThere(`location.href = 'https://news.example/'`);
    await stillThere(`location.replace('mailto:a@b.example')`);
    await stillThere(`location.href = 'file:///etc/passwd'`);
    await stillThere(`location.href = URL.createObjectURL(new Blob(['<script>1</script>'], { type: 'text/html' }))`);
    await expect.poll(asked).toEqual([['dialogs.box', "This page can't open in the app."]]);
  });

  it('opens the whole address of a payment page in the user’s browser', async () => {
    const paymentUrl = 'https://gateway.example/pay?id=7#/step1';
    till.payments.remember(
      { method: 'POST', url: '/v1/Pay/WhatsAppRecharge' },
      { ok: true, data: { paymentId: '7', paymentUrl } },
    );
    till.desk.answers.box.push(1);
    await stillThere(`location.href = '${paymentUrl}'`);
    const opened = () => till.desk.calls.find(({ name }) => name === 'outside.openAddress')?.args;
    await expect.poll(opened).toEqual([paymentUrl]);
  });

  it('gets no window except one to print from', async () => {
    const opened = await inPage(`[
      open('https://news.example/'), open('https://wa.me/49'), open('app://zelmar/sync-problems/index.html', 'x'),
      open('/index.html'), open('javascript:1'), open('data:text/html,x'),
    ].map((w) => w === null)`);
    expect(opened).toEqual(Array(6).fill(true));
    await inPage(
      `document.body.append(Object.assign(document.createElement('a'), { id: 'out', href: 'https://wa.me/50', target: '_blank', textContent: 'Chat' }))`,
    );
    await till.page.click('#out');
    const windows = [
      ['window', 'problems'],
      ['window', 'app://zelmar/index.html'],
    ];
    await expect.poll(() => till.heard).toEqual(windows); // reported in the background; the page doesn't wait for it
    const print = await inPage(
      `(() => { const w = open('', 'Receipt'); return [w !== null, 'zelmarDesktop' in w, w.localStorage === localStorage]; })()`,
    );
    expect(print).toEqual([true, false, false]);
    await expect.poll(() => till.popups.length).toBe(1);
    await expect.poll(() => asked().length).toBe(2);
  });

  it('can’t save a program as a report', async () => {
    const save = (name: string, type: string) =>
      inPage(`Object.assign(document.createElement('a'), {
        href: URL.createObjectURL(new Blob(['MZ'], { type: '${type}' })), download: '${name}' }).click()`);
    await save('report.exe', 'application/x-msdownload');
    await expect.poll(asked).toEqual([['dialogs.box', "This file can't be saved."]]);
  });
});

it('messages that a page forges, or sends from a frame, do not reach the program', async () => {
  const forged = await inPage(`(() => {
    const say = (target, word) => target.dispatchEvent(new CustomEvent('platform-from-page', { detail: JSON.stringify(word) }));
    const frame = document.body.appendChild(document.createElement('iframe'));
    const words = [
      { kind: 'send', channel: 'dsk:secret', value: 1, document: 'x', number: 1 },
      { kind: 'call', channel: 'kvLoad', id: 1, document: 'x', number: 2 },
      { kind: 'focus', value: true },
    ];
    for (const word of words) { say(window, word); say(frame.contentWindow, word); }
    const ways = ['platformTell', 'platformTools', 'port'].filter((name) => name in window || name in frame.contentWindow);
    frame.remove();
    return ways;
  })()`);
  expect(forged).toEqual([]);
  expect(till.heard).toEqual([]);
  expect(await inPage(`zelmarDesktop.info().then(() => 'heard')`)).toBe('heard');
  expect(till.heard).toEqual([[IpcChannel.DSK_INFO, null]]);
});
