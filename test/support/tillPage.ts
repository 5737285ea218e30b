// Uses the real page like a screen does: it reaches the program only through the bridge.

import type { Page } from 'playwright-core';
import { PEOPLE } from '../../sandbox/demo/people.ts';
import type { RouterReply } from '../../src/contracts/requests.ts';

export function askTill(page: Page, method: string, url: string, data?: unknown): Promise<RouterReply> {
  return page.evaluate(`zelmarDesktop.request(${JSON.stringify({ method, url, data })})`);
}

const demoPassword = (email: string) => PEOPLE.find((person) => person.email === email)?.password ?? '';

/** Signs in through the sign-in form. */
export async function signInAt(page: Page, email = 'asha@banyan.example', password = demoPassword(email)): Promise<void> {
  await page.getByRole('textbox', { name: 'Email Address' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.waitForURL(/#dashboard$/);
}

const PATIENCE = { timeout: 60_000 }; // for a busy computer

/** Waits until the dialog or menu that was opened last gets key presses: it is visible a moment before it has the focus. */
export async function hearsKeys(page: Page): Promise<void> {
  await page.locator('.layers :focus').first().waitFor(PATIENCE);
}

/** Waits until a field has the focus: on a page without a dialog, it is visible a moment before that. */
export async function fieldHears(page: Page, name?: string): Promise<void> {
  const field = page.locator(':is(input, textarea):focus');
  await (name === undefined ? field : field.and(page.getByRole('textbox', { name }))).waitFor(PATIENCE);
}

/**
 * Waits until everything that the page has stored is on the disk. The page writes within 200 ms, and a request is only answered
 * after earlier writes.
 */
export async function isStored(page: Page): Promise<void> {
  await page.evaluate('new Promise((done) => setTimeout(done, 250))');
  await askTill(page, 'GET', '/v3/Customer/list');
}

/** A page begins with the settings that it has stored, and asks for the shop's own meanwhile. */
const HAS_SETTINGS = `(async () => {
  const textOf = (settings) => JSON.stringify({ ...settings, 'RECEIPT.NEXTINVOICESEQ': '' }); // each bill that is uploaded raises it
  while (performance.now() < 30_000) {
    const { ok, data } = await zelmarDesktop.request({ method: 'GET', url: '/v1/Business/Setting' });
    if (!ok) return; // offline, and with none that it could have read
    const settings = Object.fromEntries(data.data.map(({ name, value }) => [name, value]));
    if (textOf(JSON.parse(localStorage.getItem('businessSettings'))) === textOf(settings)) return;
    await new Promise((done) => setTimeout(done, 20));
  }
  throw new Error('The page has not read the settings of the shop');
})()`;

/** Opens a screen on a page that was loaded again, with the shop's present settings and no state of earlier screens. */
export async function openAnew(page: Page, screen: string): Promise<void> {
  const loaded = page.waitForEvent('load');
  await page.evaluate(`sessionStorage.clear(); location.hash = '#${screen}'; location.reload()`);
  await loaded;
  await page.evaluate(HAS_SETTINGS);
}

/** Waits until the payment screen can be left: a press right after it appears would count as part of the payment. */
export async function paymentIsOver(page: Page): Promise<void> {
  await page.getByText('Payment Successful').first().waitFor(PATIENCE);
  await page.evaluate('new Promise((done) => setTimeout(done, 550))');
}

/** Waits until a dialog that opened by itself can be answered: earlier presses are taken as meant for the screen below. */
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

/** The pause of a person between the last letter and Enter; a faster Enter is taken as a scanner's and presses nothing. */
export const rest = (page: Page): Promise<void> => page.evaluate('new Promise((done) => setTimeout(done, 70))');

const LOST_MS = 60_000; // one round through a page takes a second, and the element may not be there yet
const NAME_IN_FOCUS = `(async () => {
  if (document.activeElement.matches('[data-base-ui-focus-guard]')) await new Promise(requestAnimationFrame);
  const { ariaLabel, labels, textContent } = document.activeElement;
  return (ariaLabel || labels?.[0]?.textContent || textContent).trim();
})()`;

/**
 * The name of the element on which the next Enter acts. At the end of a dialog the focus only returns to its start in the next
 * frame; pressing Tab before that would skip an element.
 */
export const nameInFocus = (page: Page): Promise<string> => page.evaluate<string>(NAME_IN_FOCUS);

/** Presses Tab until the element with this name has the focus, like a person without a mouse. */
export async function tabTo(page: Page, name: string): Promise<void> {
  await page.keyboard.press('Control'); // otherwise two Enter presses in a row may count as one accidental double press
  await rest(page);
  for (const until = performance.now() + LOST_MS; performance.now() < until; ) {
    if ((await nameInFocus(page)).startsWith(name)) return;
    await page.keyboard.press('Tab');
  }
  throw new Error(`No way leads to ${name}`);
}

/**
 * Presses Enter twice in quick succession, as some people do with every key. The second press is sent with its time, because on a
 * busy computer it would come too late to count as a double press.
 */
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
const HAND_S = 0.06; // a key that follows a scan sooner is taken as the scanner's
const END_KEYS = { Enter: 13, Tab: 9 };

/** The key of a character on an English keyboard, which is what a scanner pretends to be. */
const keyAt = (letter: string): string => {
  if (/[a-z]/i.test(letter)) return `Key${letter.toUpperCase()}`;
  return /\d/.test(letter) ? `Digit${letter}` : letter === '-' ? 'Minus' : '';
};

/**
 * Types like a scanner, wherever the focus is. The page recognises a scanner by the times between the keys; they are sent with
 * the keys, because a busy computer would delay some. `written`: the characters that arrive when the computer uses another
 * script.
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
