import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';

test('the WhatsApp settings are loaded once for all callers, and an answer for the last account is dropped', async () => {
  const { shop, sent } = openPageShop({ answer: () => accepted({ setting: { enabled: true }, canEdit: 1 }) });
  const { settings } = shop.calls.whatsApp;
  const [first] = await Promise.all([settings.get(), settings.get()]);
  expect(first).toEqual({
    setting: { enabled: true, billReceipt: true, dueReminder: false, dueReminderDays: 7 },
    canEdit: true,
    isConfigured: false,
  });
  expect([sent.length, settings.current()]).toEqual([1, first]);
  const late = settings.load();
  settings.forget();
  await late;
  expect(settings.current()).toBeNull();
});

test('WhatsApp counts as switched off while its settings can’t be loaded, and they are asked for again', async () => {
  let reply = offline;
  const { shop, time } = openPageShop({ answer: () => reply });
  const { settings } = shop.calls.whatsApp;
  expect(await settings.get()).toMatchObject({ setting: { enabled: false } });
  reply = accepted({ setting: { enabled: true } });
  await time.advance(15_000);
  expect(await settings.get()).toMatchObject({ setting: { enabled: true } });
});

test('after a lost answer to a change, the WhatsApp settings are read from the server again', async () => {
  let enabled = false;
  const { shop, time } = openPageShop({
    answer({ method }) {
      if (method === 'GET') return accepted({ setting: { enabled } });
      enabled = true;
      return offline;
    },
  });
  const { settings } = shop.calls.whatsApp;
  await settings.get();
  await expect(settings.save({ enabled: true })).rejects.toThrow();
  await time.advance(0);
  expect(settings.current()).toMatchObject({ setting: { enabled: true } });
});
