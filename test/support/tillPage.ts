// What a screen does on the real page: it speaks to the program over the bridge, and nothing else.

import type { Page } from 'playwright-core';
import { PEOPLE } from '../../sandbox/demo/people.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';

/** A request of the page. */
export function askTill(page: Page, method: string, url: string, data?: unknown): Promise<RouterReply> {
  return page.evaluate(`zelmarDesktop.request(${JSON.stringify({ method, url, data })})`);
}

const demoPassword = (email: string) => PEOPLE.find((person) => person.email === email)?.password ?? '';

/** As a person does it. */
export async function signInAt(page: Page, email = 'asha@banyan.example', password = demoPassword(email)): Promise<void> {
  await page.getByRole('textbox', { name: 'Email Address' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.waitForURL(/#dashboard$/);
}

const PATIENCE = { timeout: 60_000 }; // for a busy computer

/** Until what was opened last hears the keys: a dialog is seen a moment before it has the focus. */
export async function hearsKeys(page: Page): Promise<void> {
  await page.locator('.layers :focus').first().waitFor(PATIENCE);
}

/** Until one can type: on a page of its own, a field is seen a moment before it has the focus. */
export async function fieldHears(page: Page, name?: string): Promise<void> {
  const field = page.locator(':is(input, textarea):focus');
  await (name === undefined ? field : field.and(page.getByRole('textbox', { name }))).waitFor(PATIENCE);
}

/** Until what the page has stored lies on the disk. The page writes within 200 ms, and a request is answered after what was written before it. */
export async function isStored(page: Page): Promise<void> {
  await page.evaluate('new Promise((done) => setTimeout(done, 250))');
  await askTill(page, 'GET', '/v3/Customer/list');
}

/** A page begins with the settings that it has stored, and asks for the shop's own meanwhile. */
const HAS_SETTINGS = `(async () => {
  while (performance.now() < 30_000) {
    const { ok, data } = await zelmarDesktop.request({ method: 'GET', url: '/v1/Business/Setting' });
    if (!ok) return; // offline, and with none that it could have read
    const settings = Object.fromEntries(data.data.map(({ name, value }) => [name, value]));
    if (localStorage.getItem('businessSettings') === JSON.stringify(settings)) return;
    await new Promise((done) => setTimeout(done, 20));
  }
  throw new Error('The page has not read the settings of the shop');
})()`;

/** A screen on a page that has just loaded, with the shop's settings as they are now, and nothing of what was done before. */
export async function openAnew(page: Page, screen: string): Promise<void> {
  const loaded = page.waitForEvent('load');
  await page.evaluate(`sessionStorage.clear(); location.hash = '#${screen}'; location.reload()`);
  await loaded;
  await page.evaluate(HAS_SETTINGS);
}

/** Until the screen of a payment can be left: a press right after it has come would be taken for the end of the payment. */
export async function paymentIsOver(page: Page): Promise<void> {
  await page.getByText('Payment Successful').first().waitFor(PATIENCE);
  await page.evaluate('new Promise((done) => setTimeout(done, 550))');
}

/** Until a dialog that came by itself can be answered: what is pressed before was meant for the screen below. */
export const isRead = (page: Page): Promise<void> => page.evaluate('new Promise((done) => setTimeout(done, 750))');

export async function nextCustomer(page: Page): Promise<void> {
  await paymentIsOver(page);
  await page.keyboard.press('Enter');
}

/** Stores a value as the sales screen stores a held bill. */
export function keep(page: Page, key: string, value: string): Promise<void> {
  return page.evaluate(`localStorage.setItem(${JSON.stringify(key)}, ${JSON.stringify(value)})`);
}

export function kept(page: Page, key: string): Promise<string | null> {
  return page.evaluate(`localStorage.getItem(${JSON.stringify(key)})`);
}

/** Between the last letter and Enter a hand rests longer than a scanner, whose Enter presses no key. */
export const rest = (page: Page): Promise<void> => page.evaluate('new Promise((done) => setTimeout(done, 70))');

const LOST_MS = 60_000; // once around a page takes a second, and what he looks for may still have to come
const NAME_IN_FOCUS = `(async () => {
  if (document.activeElement.matches('[data-base-ui-focus-guard]')) await new Promise(requestAnimationFrame);
  const { ariaLabel, labels, textContent } = document.activeElement;
  return (ariaLabel || labels?.[0]?.textContent || textContent).trim();
})()`;

/** What the next Enter acts on. Past the end of a dialog the focus goes round with the next picture only; who presses Tab before has missed one. */
export const nameInFocus = (page: Page): Promise<string> => page.evaluate<string>(NAME_IN_FOCUS);

/** Leads the focus to what bears this name, as somebody without a mouse does. */
export async function tabTo(page: Page, name: string): Promise<void> {
  await page.keyboard.press('Control'); // who presses Enter twice at once, with nothing between, is held to have meant it once
  await rest(page);
  for (const until = performance.now() + LOST_MS; performance.now() < until; ) {
    if ((await nameInFocus(page)).startsWith(name)) return;
    await page.keyboard.press('Tab');
  }
  throw new Error(`No way leads to ${name}`);
}

/** As some press every key. The second press is given its time: on a busy computer it would come too late to belong to the first. */
export async function pressEnterTwice(page: Page): Promise<void> {
  const hand = await page.context().newCDPSession(page);
  const startedAt = Date.now() / 1000;
  for (const after of [0, 0.12]) {
    const enter = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: END_KEYS.Enter, timestamp: startedAt + after };
    await hand.send('Input.dispatchKeyEvent', { type: 'keyDown', text: '\r', ...enter });
    await hand.send('Input.dispatchKeyEvent', { type: 'keyUp', ...enter });
    await new Promise((done) => setTimeout(done, 100));
  }
  await hand.detach();
}

const SCANNED_KEY_S = 0.005;
const HAND_S = 0.06; // no finger comes sooner behind it, and what does is taken for the scanner's
const END_KEYS = { Enter: 13, Tab: 9 };

/** Where a letter lies on an English board, as which a scanner presses its keys. */
const keyAt = (letter: string): string => {
  if (/[a-z]/i.test(letter)) return `Key${letter.toUpperCase()}`;
  return /\d/.test(letter) ? `Digit${letter}` : letter === '-' ? 'Minus' : '';
};

/**
 * As a scanner types, wherever the focus is. The page tells it from a hand by the times of the keys; they are given with them, since a busy
 * computer would be late with some. `written`: what the computer makes of it in another script.
 */
export async function scanAt(page: Page, code: string, end: 'Enter' | 'Tab' = 'Enter', written = code): Promise<void> {
  const scanner = await page.context().newCDPSession(page);
  const startedAt = Date.now() / 1000;
  const places = [...[...code].map(keyAt), end];
  const press = (key: string, at: number) => {
    const timestamp = startedAt + at * SCANNED_KEY_S;
    const isEnd = key === end;
    const windowsVirtualKeyCode = isEnd ? END_KEYS[end] : /\w/.test(key) ? key.toUpperCase().charCodeAt(0) : 0;
    const pressed = { key, code: places[at], windowsVirtualKeyCode, timestamp };
    return [
      scanner.send('Input.dispatchKeyEvent', {
        type: 'keyDown',
        text: isEnd ? String.fromCharCode(END_KEYS[end]) : key,
        ...pressed,
      }),
      scanner.send('Input.dispatchKeyEvent', { type: 'keyUp', ...pressed }),
    ];
  };
  await Promise.all([...written, end].flatMap(press));
  await scanner.detach();
  const restsUntil = startedAt + places.length * SCANNED_KEY_S + HAND_S;
  await new Promise((done) => setTimeout(done, restsUntil * 1000 - Date.now()));
}
