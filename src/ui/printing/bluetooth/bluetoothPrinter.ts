// A receipt printer that the page itself connects to over Bluetooth. Only browsers offer this; the desktop program uses the computer's own
// printers. The connection ends with the page and is never restored by itself, since the printer may belong to another till by then.

import type { Log } from '../../../contracts/log.ts';
import { createView, type Shown } from '../../base/desk.ts';
import type { Shop } from '../../base/shop.ts';
import { failed, type PrintResult } from '../printResult.ts';

/** The part of the browser's Bluetooth object for a printer that is used here. */
export interface PrinterOutlet {
  readonly properties: { readonly write: boolean; readonly writeWithoutResponse: boolean };
  writeValueWithResponse(bytes: Uint8Array): Promise<void>;
  writeValueWithoutResponse(bytes: Uint8Array): Promise<void>;
}

export interface PrinterServer {
  getPrimaryService(uuid: string): Promise<{ getCharacteristics(): Promise<readonly PrinterOutlet[]> }>;
}

export interface PrinterDevice {
  readonly name?: string | undefined;
  readonly gatt: { readonly connected: boolean; connect(): Promise<PrinterServer>; disconnect(): void };
  addEventListener(event: 'gattserverdisconnected', listener: () => void): void;
  removeEventListener(event: 'gattserverdisconnected', listener: () => void): void;
}

/** Lets the user choose a device. */
export interface DeviceChooser {
  requestDevice(
    wanted: { readonly optionalServices: readonly string[] } & (
      | { readonly filters: readonly { readonly services: readonly string[] }[] }
      | { readonly acceptAllDevices: true }
    ),
  ): Promise<PrinterDevice | null>;
}

export interface BluetoothView {
  readonly status: 'connected' | 'disconnected';
  /** Stays after the printer has lost its connection. */
  readonly deviceName: string | null;
}

export interface BluetoothPrinter extends Shown<BluetoothView> {
  readonly isSupported: boolean;
  /** Callers share one attempt to connect. */
  connect(): Promise<PrintResult & { readonly deviceName?: string }>;
  disconnect(): void;
  /** `build` is only called when a printer is connected. */
  print(build: () => Uint8Array, copies?: number): Promise<PrintResult>;
}

export interface BluetoothDeps extends Pick<Shop, 'store' | 'timers'> {
  readonly devices: DeviceChooser | null;
  readonly log: Log;
}

/** The service ids of common receipt printers; the first one that can be written to is used. */
const BT_SERVICE_UUIDS = Object.freeze([
  '000018f0-0000-1000-8000-00805f9b34fb',
  '0000ff00-0000-1000-8000-00805f9b34fb',
  '49535343-fe7d-4ae5-8fa9-9fafd205e455',
  'e7810a71-73ae-499d-8c15-faa9aef0c3f2',
]);
const NAME_KEY = 'BT_PRINTER_NAME';

const BT_CONNECT_TIMEOUT_MS = 10_000;
const BT_CHUNK_BYTES = 128; // small printers lose what comes in larger pieces, or faster
const CHUNK_PAUSE_MS = 30;
const ATTEMPTS = 3;
const ATTEMPT_PAUSE_MS = 200;
const COPY_PAUSE_MS = 300;

const wordsOf = (error: unknown, otherwise: string) => (error instanceof Error && error.message) || otherwise;

export function createBluetoothPrinter({ devices, store, timers, log }: BluetoothDeps): BluetoothPrinter {
  const { change, ...shown } = createView<BluetoothView>({ status: 'disconnected', deviceName: null });
  let device: PrinterDevice | null = null;
  let outlet: PrinterOutlet | null = null; // null unless connected
  let attempt: ReturnType<BluetoothPrinter['connect']> | null = null;
  let printing: Promise<unknown> = Promise.resolve(); // the running job; the lines of two receipts printed at once would be mixed

  const pause = (ms: number) => new Promise<void>((done) => void timers.setTimeout(done, ms));

  function dropped(): void {
    outlet = null;
    change({ status: 'disconnected' });
  }

  function release(): void {
    device?.removeEventListener('gattserverdisconnected', dropped);
    try {
      if (device?.gatt.connected) device.gatt.disconnect();
    } catch (error) {
      log('bluetooth.notReleased', { error: String(error) });
    }
    dropped();
  }

  function choose(chooser: DeviceChooser): Promise<PrinterDevice | null> {
    const filters = BT_SERVICE_UUIDS.map((service) => ({ services: [service] }));
    return chooser
      .requestDevice({ filters, optionalServices: BT_SERVICE_UUIDS })
      .catch(() => chooser.requestDevice({ acceptAllDevices: true, optionalServices: BT_SERVICE_UUIDS }));
  }

  function inTime(connecting: Promise<PrinterServer>): Promise<PrinterServer> {
    return new Promise((resolve, reject) => {
      const late = () => reject(new Error('Connection timeout. Ensure printer is powered on and in range.'));
      const timer = timers.setTimeout(late, BT_CONNECT_TIMEOUT_MS);
      void connecting.then(resolve, reject).finally(() => timers.clearTimeout(timer));
    });
  }

  async function outletOf(server: PrinterServer): Promise<PrinterOutlet> {
    for (const uuid of BT_SERVICE_UUIDS) {
      const found = await server
        .getPrimaryService(uuid)
        .then((service) => service.getCharacteristics())
        .catch(() => []); // the printer has another one of these services
      const writable = found.find(({ properties }) => properties.write || properties.writeWithoutResponse);
      if (writable) return writable;
    }
    throw new Error('Could not find a writable print service. Ensure this is a Bluetooth thermal printer.');
  }

  async function connectOnce(): ReturnType<BluetoothPrinter['connect']> {
    if (!devices) return failed('Web Bluetooth is not supported in this browser. Use Chrome or Edge.');
    release();
    try {
      const chosen = await choose(devices);
      if (!chosen) return failed('No device selected');
      device = chosen;
      device.addEventListener('gattserverdisconnected', dropped);
      outlet = await outletOf(await inTime(device.gatt.connect()));
      const deviceName = device.name ?? '';
      change({ status: 'connected', deviceName });
      store.set(NAME_KEY, deviceName);
      return { success: true, deviceName };
    } catch (error) {
      release();
      return failed(wordsOf(error, 'Failed to connect to Bluetooth printer'));
    }
  }

  async function write(bytes: Uint8Array): Promise<void> {
    for (let at = 0; at < bytes.length; at += BT_CHUNK_BYTES) {
      if (at > 0) await pause(CHUNK_PAUSE_MS);
      if (!outlet) throw new Error('Printer not connected');
      const chunk = bytes.slice(at, at + BT_CHUNK_BYTES);
      await (outlet.properties.writeWithoutResponse
        ? outlet.writeValueWithoutResponse(chunk)
        : outlet.writeValueWithResponse(chunk));
    }
  }

  /** Repeats an interrupted job from its beginning, because nobody knows how much of it was printed. */
  async function sendPrinterBytes(bytes: Uint8Array): Promise<PrintResult> {
    for (let tried = 1; ; tried += 1) {
      try {
        await write(bytes);
        return { success: true };
      } catch (error) {
        if (tried === ATTEMPTS) return failed(wordsOf(error, 'Failed to send data to printer'));
      }
      await pause(ATTEMPT_PAUSE_MS);
    }
  }

  async function printNow(build: () => Uint8Array, copies: number): Promise<PrintResult> {
    if (!outlet) return failed('Bluetooth printer not connected. Please connect first.');
    const bytes = build();
    for (let copy = 1; copy < copies; copy += 1) {
      const sent = await sendPrinterBytes(bytes);
      if (!sent.success) return sent;
      await pause(COPY_PAUSE_MS);
    }
    return sendPrinterBytes(bytes);
  }

  return Object.freeze<BluetoothPrinter>({
    ...shown,
    isSupported: devices !== null,
    connect() {
      attempt ??= connectOnce().finally(() => {
        attempt = null;
      });
      return attempt;
    },
    disconnect() {
      release();
      device = null;
      change({ deviceName: null });
    },
    print(build, copies = 1) {
      const result = printing.then(() => printNow(build, copies));
      printing = result.catch(() => undefined);
      return result;
    },
  });
}
