import { expect, test } from 'vitest';
import { createManualTime } from '../../../../test/support/manualTime.ts';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { createBluetoothPrinter, type DeviceChooser, type PrinterDevice, type PrinterOutlet } from './bluetoothPrinter.ts';

const LAST_SERVICE = 'e7810a71-73ae-499d-8c15-faa9aef0c3f2';

interface Given {
  readonly isSilent?: boolean;
  readonly canWrite?: boolean;
  /** The numbers of the writes that fail. */
  readonly breaks?: readonly number[];
  readonly requestDevice?: (device: PrinterDevice, wanted: object) => Promise<PrinterDevice | null>;
}

function openPrinter({ isSilent, canWrite = true, breaks = [], requestDevice = async (device) => device }: Given = {}) {
  const time = createManualTime();
  const store = memoryPageStore();
  const written: Uint8Array[] = [];
  const asked: object[] = [];
  const listeners = new Set<() => void>();
  let writes = 0;
  const writeValueWithoutResponse = async (bytes: Uint8Array) => {
    writes += 1;
    if (breaks.includes(writes)) throw new Error('Out of range');
    written.push(bytes);
  };
  const outlet: PrinterOutlet = {
    properties: { write: canWrite, writeWithoutResponse: canWrite },
    writeValueWithResponse: () => Promise.reject(new Error('Slow')),
    writeValueWithoutResponse,
  };
  const server = {
    async getPrimaryService(uuid: string) {
      if (uuid !== LAST_SERVICE) throw new Error('No such service');
      return { getCharacteristics: async () => [outlet] };
    },
  };
  const device: PrinterDevice = {
    name: 'MTP-II',
    gatt: {
      connected: true,
      connect: () => (isSilent ? new Promise(() => undefined) : Promise.resolve(server)),
      disconnect() {},
    },
    addEventListener: (_, listener) => listeners.add(listener),
    removeEventListener: (_, listener) => listeners.delete(listener),
  };
  const devices: DeviceChooser = {
    requestDevice(wanted) {
      asked.push(wanted);
      return requestDevice(device, wanted);
    },
  };
  const printer = createBluetoothPrinter({ devices, store, timers: time.timers, log: () => undefined });
  /** The result of the work, after all its timers have run. */
  async function after<T>(work: Promise<T>): Promise<T> {
    for (let step = 0; step < 60; step += 1) await time.advance(200);
    return work;
  }
  return { printer, store, written, asked, after, drop: () => listeners.forEach((listener) => void listener()) };
}

const job = (length: number) => () => Uint8Array.from({ length }, (_, at) => at % 256);
const sizes = (written: readonly Uint8Array[]) => written.map(({ length }) => length);

test('the Bluetooth printer is chosen once, and stays connected until the connection drops', async () => {
  const { printer, store, written, asked, after, drop } = openPrinter();
  const [first, second] = await after(Promise.all([printer.connect(), printer.connect()]));
  expect([first, second, asked.length]).toEqual([{ success: true, deviceName: 'MTP-II' }, first, 1]);
  expect(store.get('BT_PRINTER_NAME')).toBe('MTP-II');

  expect(await after(printer.print(job(300), 2))).toEqual({ success: true });
  expect(sizes(written)).toEqual([128, 128, 44, 128, 128, 44]);

  drop();
  expect(printer.view()).toEqual({ status: 'disconnected', deviceName: 'MTP-II' });
  const refused = { success: false, error: 'Bluetooth printer not connected. Please connect first.' };
  expect(await after(printer.print(() => expect.unreachable()))).toEqual(refused);
});

test.each([
  ['a write that fails begins the job anew', [2], [128, 128, 72], undefined],
  ['a copy that fails three times is the last', [1, 2, 3], [], 'Out of range'],
])('%s', async (_, breaks, expected, error) => {
  const { printer, written, after } = openPrinter({ breaks });
  await after(printer.connect());
  const { success, ...why } = await after(printer.print(job(200), error ? 2 : 1));
  expect([success, why.error, sizes(written)]).toEqual([error === undefined, error, expected]);
});

test('two receipts at once come out one after the other', async () => {
  const { printer, written, after } = openPrinter();
  await after(printer.connect());
  await after(Promise.all([printer.print(job(200)), printer.print(job(130))]));
  expect(sizes(written)).toEqual([128, 72, 128, 2]);
});

test.each<[string, Given, string]>([
  ['chooses none', { requestDevice: async () => null }, 'No device selected'],
  ['closes the choice', { requestDevice: () => Promise.reject(new Error('User cancelled')) }, 'User cancelled'],
  ['chooses a silent one', { isSilent: true }, 'Connection timeout. Ensure printer is powered on and in range.'],
  [
    'chooses a headset',
    { canWrite: false },
    'Could not find a writable print service. Ensure this is a Bluetooth thermal printer.',
  ],
])('a cashier who %s is told why no printer is connected', async (_, given, error) => {
  const { printer, after } = openPrinter(given);
  expect(await after(printer.connect())).toEqual({ success: false, error });
  expect(printer.view().status).toBe('disconnected');
});

test('all Bluetooth devices are offered when none says that it is a printer', async () => {
  const { printer, asked, after } = openPrinter({
    requestDevice: (device, wanted) => ('filters' in wanted ? Promise.reject(new Error('None found')) : Promise.resolve(device)),
  });
  expect(await after(printer.connect())).toMatchObject({ success: true });
  expect(asked).toMatchObject([{ filters: { length: 4 } }, { acceptAllDevices: true }]);
});
