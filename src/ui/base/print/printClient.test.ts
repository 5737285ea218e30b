import { expect, test } from 'vitest';
import { PrintText } from '../../../rules/printing/printEnglish.ts';
import { printerChoiceModel, printResultText, printSettingsFromChoice, runPrintAction } from './printClient.ts';

const names = (count: number) => Array.from({ length: count }, (_, at) => ({ name: `Printer ${at}` }));
const valuesOf = (status: Parameters<typeof printerChoiceModel>[0]) => {
  const { value, options } = printerChoiceModel(status);
  return { value, options: options.map((option) => (option.disabled ? `(${option.value})` : option.value)) };
};

test.each([
  [{ chosen: false }, 'notChosen', ['(notChosen)', 'dialog', 'default']],
  [{ settings: { mode: 'tcp' } }, 'network', ['dialog', 'default', '(network)']],
  [{ settings: { mode: 'os', deviceName: '' } }, 'default', ['dialog', 'default']],
  [
    { printers: [{ name: 'a\tb' }, { name: 'x'.repeat(257) }, { name: 'Till' }, { name: 'Till' }] },
    'default',
    ['dialog', 'default', 'os:Till'],
  ],
])('for the status %j, the printer choice shows %s among %j', (status, value, options) => {
  expect(valuesOf(status)).toEqual({ value, options });
});

test('the chosen printer is offered beside the first twenty, also when it is gone', () => {
  const { value, options } = valuesOf({ printers: names(25), settings: { deviceName: 'Old one' } });
  expect([value, options.length, options.at(-1)]).toEqual(['os:Old one', 23, 'os:Old one']);
});

test('choosing a printer changes no other print setting', () => {
  const settings = { mode: 'tcp', deviceName: 'Old one', host: '10.0.0.9', cut: true };
  expect(printSettingsFromChoice('os:New one', { settings })).toEqual({ ...settings, mode: 'os', deviceName: 'New one' });
  expect(printSettingsFromChoice('default', { settings })).toEqual({ ...settings, mode: 'os', deviceName: '' });
  expect(['notChosen', 'network', 'os:', 'x'].map((choice) => printSettingsFromChoice(choice, { settings }))).toEqual([
    null,
    null,
    null,
    null,
  ]);
});

test('the result of a print action is shown in the language of the screens', async () => {
  expect(printResultText('hi-IN', { ok: false, message: PrintText.noOpenShift }).text).toMatch(/[\u0900-\u097f]/);
  expect(printResultText('bn', { ok: false })).toEqual({ text: PrintText['io-error'], ok: false });
  expect(printResultText('en', { ok: true, message: 'PDF saved.' })).toEqual({ text: 'PDF saved.', ok: true });
  expect(printResultText('en', { ok: false, cancelled: true })).toEqual({ text: '', ok: true });
  expect(await runPrintAction(null, { action: 'test' })).toEqual({ ok: false, message: PrintText['not-configured'] });
});
