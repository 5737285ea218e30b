import { describe, expect, it, test } from 'vitest';
import { isAppUrl, isHelpSiteUrl, isMapsUrl, isPaymentUrl, isStoreUrl, isWhatsAppUrl } from './addressKinds.ts';
import type { GuardProfile } from './guardProfile.ts';
import { navigationDecision, windowOpenDecision } from './navigationGuard.ts';
import { requestDecision } from './requestGuard.ts';

const shop: GuardProfile = {
  name: 'prod',
  apiOrigin: 'https://api.shop.example',
  apiBasePath: '',
  pushEnabled: true,
  allowedOrigins: ['https://api.shop.example'],
  userDataDir: '/data',
  helpUrl: 'https://zelmar.example/guide',
  storeBase: 'https://store.example/s',
  imageOrigins: ['https://photos.example'],
  paymentOrigins: ['https://pay.example'],
  downloadOrigins: [],
  otherApps: ['https://apps.example/details?id=till', 'https://web.example'],
};
const local: GuardProfile = { ...shop, name: 'dev', apiOrigin: 'http://localhost:5164', storeBase: 'http://localhost:5300' };
const PENDING = ['https://gateway.example/p?id=1'];

describe('a request', () => {
  const token = (url: string) => `app-img://img/${Buffer.from(url).toString('base64url')}`;

  test.each<[string, string, string, string?]>([
    ['app://zelmar/index.html', 'document', 'app'],
    ['APP://zelmar/index.html', 'document', 'not-allowed'],
    ['app://zelmar', 'document', 'not-allowed'],
    ['app://zelmar.example/x', 'script', 'not-allowed'],
    ['app://elsewhere/x', 'script', 'not-allowed'],
    ['app-img://img/abc', 'image', 'local'],
    ['data:text/plain,x', 'image', 'local'],
    ['devtools://x', 'document', 'devtools-not-dev'],
    ['file:///etc/passwd', 'image', 'not-allowed'],
    ['ws://localhost:9222/', 'websocket', 'not-allowed'],
    ['no address', 'image', 'invalid-url'],
    ['https://api.shop.example/logo.png#x', 'image', 'image-cache', token('https://api.shop.example/logo.png')],
    ['https://api.shop.example/v3/Customer/list', 'fetch', 'api-origin'],
    ['https://api.shop.example:444/v3', 'fetch', 'not-allowed'],
    ['https://api.shop.example@evil.example/v3', 'fetch', 'not-allowed'],
    ['https://user@api.shop.example/logo.png', 'image', 'not-allowed'],
    ['https://photos.example/a.jpg', 'image', 'image-cache', token('https://photos.example/a.jpg')],
    ['https://photos.example/a.jpg', 'script', 'not-allowed'],
    [`https://photos.example/${'a'.repeat(2100)}`, 'image', 'image-url-too-long'],
    ['https://tracker.example/pixel.gif', 'image', 'not-allowed'],
    [
      'https://fonts.googleapis.com/css2?family=Open+Sans:wght@400&family=X',
      'stylesheet',
      'font-local',
      'app://zelmar/fonts/open-sans.css',
    ],
    ['https://fonts.googleapis.com/css2?family=../../x', 'stylesheet', 'not-allowed'],
    ['https://fonts.googleapis.com/css2', 'stylesheet', 'not-allowed'],
    ['https://fonts.gstatic.com/s/opensans/v40/mem8.WOFF2', 'font', 'font-local', 'app://zelmar/fonts/files/mem8.WOFF2'],
    ['https://fonts.gstatic.com/s/x.eot', 'font', 'not-allowed'],
    ['https://fonts.gstatic.com/s/%2e%2e%2fkey.woff', 'font', 'not-allowed'],
    ['http://fonts.gstatic.com/s/mem8.woff2', 'font', 'not-allowed'],
  ])('to %s (%s) is decided as %s', (url, type, reason, redirectURL) => {
    const decision = requestDecision(url, shop, { hasFonts: true, type });
    expect(decision).toMatchObject({ reason, ...(redirectURL && { action: 'redirect', redirectURL }) });
    const isOpen = ['app', 'local', 'api-origin'].includes(reason);
    if (!redirectURL) expect(decision.action).toBe(isOpen ? 'allow' : 'cancel');
  });

  it('for a web font is blocked when the pages bring no fonts', () => {
    const css = 'https://fonts.googleapis.com/css?family=Inter';
    expect(requestDecision(css, shop, { hasFonts: false, type: 'stylesheet' })).toEqual({
      action: 'cancel',
      reason: 'font-blocked',
    });
  });
});

describe('an address that a page goes to or opens in a window', () => {
  test.each<[string, string, string]>([
    ['app://zelmar/index.html#bills', 'allow', 'allow-app'],
    ['app://zelmar/help', 'help', 'open-help'],
    ['app://zelmar/help/printers?x=1', 'help', 'open-help'],
    ['app://zelmar/a/../help/', 'help', 'open-help'],
    ['app://zelmar/helpdesk', 'allow', 'allow-app'],
    ['about:blank', 'stop', 'allow-print'],
    ['  about:blank ', 'stop', 'allow-print'],
    ['', 'stop', 'allow-print'],
    ['about:srcdoc', 'stop', 'deny'],
    ['file:///etc/passwd', 'stop', 'deny'],
    ['data:text/html,<script>1</script>', 'stop', 'deny'],
    ['blob:app://zelmar/7', 'stop', 'deny'],
    ['mailto:a@b.example', 'stop', 'deny'],
    ['ms-settings:privacy', 'stop', 'deny'],
    ['https://wa.me/4912345?text=Hi', 'external', 'confirm-external'],
    ['https://store.example/s/anna/tv', 'external', 'confirm-external'],
    ['https://www.google.com/maps/search/?api=1&query=Anna', 'external', 'confirm-external'],
    ['https://pay.example/checkout', 'external', 'confirm-external'],
    ['https://apps.example/details?id=till', 'external', 'confirm-external'],
    ['https://web.example/', 'external', 'confirm-external'],
    ['https://apps.example/details?id=other', 'notice', 'deny'],
    ['https://web.example/login', 'notice', 'deny'],
    ['http://web.example/', 'notice', 'deny'],
    ['https://till@web.example/', 'notice', 'deny'],
    ['https://gateway.example/p?id=1', 'external', 'confirm-external'],
    ['https://gateway.example/p?id=2', 'notice', 'deny'],
    ['https://news.example/', 'notice', 'deny'],
  ])('is allowed, asked about or stopped: %j', (url, navigation, opening) => {
    expect([navigationDecision(url, shop, PENDING), windowOpenDecision(url, shop, PENDING)]).toEqual([navigation, opening]);
  });
});

describe('an outside address', () => {
  const MAPS = 'https://www.google.com/maps/';

  test.each<[boolean, string, boolean]>([
    [true, 'a chat', isWhatsAppUrl('https://WA.me/49')],
    [false, 'a chat with a port', isWhatsAppUrl('https://wa.me:444/49')],
    [false, 'a chat with a login', isWhatsAppUrl('https://a:b@wa.me/49')],
    [false, 'a chat without security', isWhatsAppUrl('http://wa.me/49')],
    [false, 'a host that only begins so', isWhatsAppUrl('https://wa.me.example/49')],
    [true, 'a map', isMapsUrl(` ${MAPS}dir/?destination=1,2 `)],
    [true, 'a map of 500 characters', isMapsUrl(MAPS.padEnd(500, 'x'))],
    [false, 'a map of 501 characters', isMapsUrl(MAPS.padEnd(501, 'x'))],
    [false, 'a map with a quote', isMapsUrl(`${MAPS}?q="x`)],
    [false, 'a map with a port', isMapsUrl('https://www.google.com:444/maps/x')],
    [false, 'a way out of the maps', isMapsUrl(`${MAPS}../url?q=https://evil.example`)],
    [false, 'the same way out, in disguise', isMapsUrl(`${MAPS}%2e%2E/url?q=https://evil.example`)],
    [true, 'the store', isStoreUrl('https://store.example/s', shop)],
    [false, 'another store on the same host', isStoreUrl('https://store.example/secret', shop)],
    [false, 'the store without security', isStoreUrl('http://store.example/s', shop)],
    [true, 'a store on this computer', isStoreUrl('http://localhost:5300/anna', local)],
    [false, 'no store at all', isStoreUrl('https://store.example/s', { storeBase: '' })],
    [true, 'the guide', isHelpSiteUrl('https://zelmar.example/guide/', shop)],
    [false, 'the rest of that site', isHelpSiteUrl('https://zelmar.example/guide2', shop)],
    [false, 'no guide at all', isHelpSiteUrl('https://zelmar.example/guide', {})],
    [true, 'a payment page of the API', isPaymentUrl('http://localhost:5164/v1/PAY/7', local)],
    [false, 'another page of the API', isPaymentUrl('https://api.shop.example/v1/payments', shop)],
    [
      false,
      'a payment without security',
      isPaymentUrl('http://pay.example/', { ...shop, paymentOrigins: ['http://pay.example'] }),
    ],
    [false, 'a gateway nobody named', isPaymentUrl(PENDING[0] ?? '', shop)],
    [false, 'a gateway without security', isPaymentUrl('http://gw.example/', shop, ['http://gw.example/'])],
    [false, 'a page of ours with a login', isAppUrl('app://u@zelmar/x')],
  ])('is recognised (%s): %s', (expected, _, found) => {
    expect(found).toBe(expected);
  });
});
