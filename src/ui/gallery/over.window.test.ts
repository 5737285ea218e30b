import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { type GalleryBrowser, openGallery } from '../../../test/support/openGallery.ts';
import { hearsKeys } from '../../../test/support/tillPage.ts';

let gallery: GalleryBrowser;
let page: Page;
beforeAll(async () => {
  gallery = await openGallery();
});
beforeEach(async () => {
  ({ page } = await gallery.show({ section: 'over', ownClock: true }));
  return () => page.close();
});
afterAll(() => gallery.close());

const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
const isFocused = (part: Locator) => part.and(page.locator(':focus')).count();
/** Otherwise the time that a slow computer needs would count too. */
const stopClock = async () => {
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1_000);
};
const toasts = () => page.locator('.toast > span').allInnerTexts();

test('a new toast replaces the last one and stays for four seconds, one with "Undo" for eight', async () => {
  await stopClock();
  await press('success');
  await press('undo');
  await page.clock.runFor(3_000);
  await press('error');
  await page.clock.runFor(3_500);
  await expect.poll(toasts).toEqual(['Print failed: no paper', 'Dark chocolate 80 g removed']);
  await page.clock.runFor(600);
  await expect.poll(toasts).toEqual(['Dark chocolate 80 g removed']);
  await press('undo'); // the same text, but the time starts anew
  await page.clock.runFor(7_500);
  await expect.poll(toasts).toEqual(['Dark chocolate 80 g removed']);
  await page.clock.runFor(600);
  await expect.poll(toasts).toEqual([]);
});

test('a toast can be clicked over an open dialog, which stays open and keeps the focus', async () => {
  await press('undo');
  await press('Order Title');
  const field = page.getByRole('dialog').getByRole('textbox');
  await field.fill('Table 9');
  await page.locator('.toast').getByRole('button', { name: 'Undo' }).click();
  await expect.poll(toasts).toEqual([]);
  await expect.poll(() => field.inputValue()).toBe('Table 9');
  await expect.poll(() => isFocused(field)).toBe(1);
});

test.each([
  ['undo', '.toast', ':scope > span'],
  ['Order Title', '.dialog > header', 'h2'],
])('a long name without spaces does not push the × out of place: %s', async (key, box, words) => {
  await press(key);
  const outside = `(() => {
    const [box, words] = [document.querySelector('${box}'), document.querySelector('${box}').querySelector('${words}')];
    words.textContent = 'W'.repeat(60);
    const isOut = box.querySelector('.x').getBoundingClientRect().right > box.getBoundingClientRect().right;
    return isOut || words.scrollWidth > words.clientWidth;
  })()`;
  expect(await page.evaluate(outside)).toBe(false);
});

test('closing a toast by keyboard gives the focus back to where it was', async () => {
  await press('undo');
  await page.getByRole('button', { name: 'Save' }).last().focus();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect.poll(toasts).toEqual([]);
  await expect.poll(() => page.evaluate('document.activeElement.innerText')).toBe('Save');
});

test('while a sale is being saved, the keyboard can’t reach the page below the overlay', async () => {
  await stopClock();
  const save = page.getByRole('button', { name: 'Save' }).last();
  await save.press('Enter');
  await page.getByText('Creating Order...').waitFor();
  await expect.poll(() => page.evaluate('document.activeElement === document.body')).toBe(true);
  await page.clock.runFor(3_100);
  await expect.poll(() => isFocused(save)).toBe(1);
});

test('a question whose answer is being carried out can’t be answered again or closed', async () => {
  await stopClock();
  await press('Discard');
  const question = page.getByRole('dialog');
  await question.getByRole('button', { name: 'Discard' }).press('Enter');
  await page.clock.runFor(300);
  await question.getByRole('button', { name: 'Please wait...' }).press('Enter');
  await page.keyboard.press('Escape');
  await page.mouse.click(5, 300);
  await page.clock.runFor(2_500);
  await expect.poll(() => question.count()).toBe(1);
  await page.clock.runFor(1_000);
  await page.clock.resume();
  await expect.poll(() => question.count()).toBe(0);
});

test('Enter in a field presses the main button of its dialog', async () => {
  await press('Add Customer');
  await page.getByRole('textbox', { name: 'Email' }).press('Enter');
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
});

test('a dialog that opens under the lock gets the focus only after unlocking', async () => {
  const opener = page.getByRole('button', { name: 'Order Title' });
  await opener.focus();
  await page.evaluate(`opener = document.activeElement, dispatchEvent(new Event('lock')), undefined`);
  const lock = page.getByRole('dialog', { name: 'Locked' });
  await lock.waitFor();
  await page.evaluate(`opener.click()`);
  await page.locator('.dialog').waitFor({ state: 'attached' });
  await expect.poll(() => lock.count()).toBe(1);
  await page.keyboard.type('1234');
  await expect.poll(() => isFocused(page.getByRole('dialog', { name: 'Order Title' }).getByRole('textbox'))).toBe(1);
});

test('a click beside the fields of a dialog does not focus its first field', async () => {
  await press('Add Customer');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').last().focus();
  await dialog.getByRole('heading').first().click();
  expect(await isFocused(dialog.getByRole('textbox').first())).toBe(0);
});

test('a click that closes a popover over a dialog does not focus its first field', async () => {
  await press('Order Title');
  const dialog = page.getByRole('dialog', { name: 'Order Title' });
  await dialog.getByRole('button', { name: 'Net sales' }).click();
  await page.locator('.pop:focus').waitFor();
  await dialog.getByRole('heading').first().click();
  await page.locator('.pop').waitFor({ state: 'detached' });
  expect(await isFocused(dialog.getByRole('textbox'))).toBe(0);
});

test('a click on a disabled button of a dialog does not focus its first field', async () => {
  await press('Add Customer');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').last().focus();
  const key = dialog.getByRole('button').last();
  await key.evaluate((button: { disabled?: boolean }) => {
    button.disabled = true;
  });
  await key.click({ force: true });
  expect(await isFocused(dialog.getByRole('textbox').first())).toBe(0);
});

test.each(['heading', 'disabled button'])('a slow tap on a %s of a dialog does not focus its first field', async (kind) => {
  await press('Add Customer');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').last().focus();
  const part = kind === 'heading' ? dialog.getByRole('heading').first() : dialog.getByRole('button').last();
  await part.evaluate((element: { disabled?: boolean }) => {
    element.disabled = true; // means nothing on a heading
  });
  const { x = 0, y = 0 } = (await part.boundingBox()) ?? {};
  const finger = await page.context().newCDPSession(page);
  await finger.send('Emulation.setEmitTouchEventsForMouse', { enabled: true, configuration: 'mobile' });
  for (const type of ['mousePressed', 'mouseReleased'] as const) {
    // Not awaited: the event becomes a touch and is never answered.
    finger.send('Input.dispatchMouseEvent', { type, x: x + 5, y: y + 5, button: 'left', clickCount: 1 }).catch(() => undefined);
    await page.waitForTimeout(400); // half a second would be a long press, which moves no focus
  }
  expect(await isFocused(dialog.getByRole('textbox').first())).toBe(0);
});

test('when the focused button of a dialog disappears, its first field gets the focus, also after a drag out of it', async () => {
  await press('Order Title');
  const dialog = page.getByRole('dialog', { name: 'Order Title' });
  const { x = 0, y = 0 } = (await dialog.getByRole('heading').first().boundingBox()) ?? {};
  await page.mouse.move(x + 5, y + 5);
  await page.mouse.down();
  await page.mouse.move(2, y + 5, { steps: 3 });
  await page.mouse.up();
  await dialog.getByRole('button', { name: 'Net sales' }).focus();
  await page.evaluate('document.activeElement.remove()');
  await expect.poll(() => isFocused(dialog.getByRole('textbox'))).toBe(1);
});

test('a click beside a dialog that a menu opened closes it and focuses the menu’s button', async () => {
  const menu = page.getByRole('button', { name: 'More' });
  await menu.press('Enter');
  await hearsKeys(page);
  await page.keyboard.press('End');
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').waitFor();
  await page.mouse.click(5, 300);
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
  await expect.poll(() => isFocused(menu)).toBe(1);
});

test('a quick second Enter on the button that closes a drawer does not open it again', async () => {
  const opener = page.getByRole('button', { name: 'Add Customer' });
  await opener.press('Enter');
  const drawer = page.getByRole('dialog');
  await drawer.getByRole('button', { name: 'Create' }).focus();
  const pressTwice = `new Promise((pressed) => {
    const { activeElement: create } = document;
    create.click(); // as Enter does
    const again = () => {
      if (create.isConnected || document.activeElement === document.body) return requestAnimationFrame(again);
      document.activeElement.click();
      pressed(document.activeElement.innerText);
    };
    again();
  })`;
  expect(await page.evaluate(pressTwice)).toBe('Add Customer');
  await expect.poll(() => drawer.count()).toBe(0);
  await page.waitForTimeout(400);
  await page.keyboard.press('Enter');
  await drawer.waitFor();
});

test('a quick second Enter on a keypad that closes at the first one presses nothing beneath it', async () => {
  await page.evaluate(`{
    const [below, pad] = [document.createElement('button'), document.createElement('div')];
    below.onclick = () => (below.dataset.pressed = 'yes');
    pad.role = 'dialog';
    pad.tabIndex = -1;
    pad.onkeydown = () => (pad.remove(), below.focus());
    document.querySelector('.lockee').prepend(below, pad);
    pad.focus();
  }`);
  const pressed = () => page.evaluate(`document.querySelector('[data-pressed]') !== null`);
  const again = `dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' })), document.activeElement.click()`; // as quick as a finger, on any computer
  await page.keyboard.press('Enter');
  await page.evaluate(again);
  expect(await pressed()).toBe(false);
  await page.waitForTimeout(400);
  await page.keyboard.press('Enter');
  expect(await pressed()).toBe(true);
});

test('a dialog that a double click opens stays open', async () => {
  await page.getByRole('button', { name: 'Order Title', exact: true }).dblclick({ delay: 20 });
  const dialog = page.getByRole('dialog', { name: 'Order Title' });
  await dialog.getByRole('textbox').fill('Table 9');
  await page.mouse.click(5, 300);
  await dialog.waitFor({ state: 'hidden' });
});

test.each<[string, () => Promise<void>]>([
  ['on the key that closes a drawer', () => page.getByRole('button', { name: 'Create' }).click()],
  ['beside a drawer', () => page.mouse.click(700, 400)],
])('a double click %s presses nothing beneath it', async (_, pressFirst) => {
  await press('Add Customer');
  await page.getByRole('dialog').waitFor();
  await page.evaluate(`{
    const below = document.createElement('button');
    below.style = 'position: fixed; inset: 0';
    below.onclick = () => (below.dataset.pressed = 'yes');
    document.querySelector('.lockee').prepend(below);
  }`);
  await pressFirst();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  const pressed = () => page.evaluate(`document.querySelector('[data-pressed]') !== null`);
  expect(await pressed()).toBe(false);
  await page.mouse.click(700, 400);
  expect(await pressed()).toBe(true);
});

const pressTwice: Readonly<Record<string, (x: number, y: number) => Promise<void>>> = {
  mouse: (x, y) => page.mouse.dblclick(x, y),
  async finger(x, y) {
    const fingers = await page.context().newCDPSession(page);
    for (const type of ['touchStart', 'touchEnd', 'touchStart', 'touchEnd'] as const)
      await fingers.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchStart' ? [{ x, y }] : [] });
  },
};

test.each(Object.entries(pressTwice))('a double press by %s presses nothing on the screen that opens', async (_, press) => {
  await page.evaluate(`{
    const screenNo = (number) => {
      const screen = document.createElement('main');
      screen.innerHTML = '<button data-screen="' + number + '" style="position: fixed; inset: 0"></button>';
      screen.onclick = () => screen.replaceWith(screenNo(number + 1));
      return screen;
    };
    document.querySelector('.lockee').prepend(screenNo(1));
  }`);
  const screen = () => page.evaluate(`document.querySelector('[data-screen]').dataset.screen`);
  await press(700, 400);
  expect(await screen()).toBe('2');
  await page.mouse.click(700, 400);
  expect(await screen()).toBe('3');
});

test.each(['main', 'div role="dialog"'])(
  'in a <%s> whose rows move up under the pointer, each click removes one row',
  async (tag) => {
    await page.evaluate(`{
    const rows = document.createElement('div');
    rows.innerHTML = '<${tag}>' + '<button data-row style="display: block; width: 9em; height: 9em">×</button>'.repeat(3);
    rows.style = 'position: fixed; inset: 0; z-index: 99';
    for (const row of rows.querySelectorAll('[data-row]')) row.onclick = () => row.remove();
    document.querySelector('.lockee').append(rows);
  }`);
    await page.mouse.dblclick(50, 50);
    expect(await page.locator('[data-row]').count()).toBe(1);
  },
);
