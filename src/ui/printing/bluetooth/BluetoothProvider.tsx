import { createContext, type ReactNode, use, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { type BluetoothPrinter, createBluetoothPrinter, type DeviceChooser } from './bluetoothPrinter.ts';

const BluetoothContext = createContext<BluetoothPrinter | null>(null);

type BluetoothPage = Navigator & { readonly bluetooth?: DeviceChooser };

/** Within the desktop program no page may choose a Bluetooth device, so none is offered there. */
export function BluetoothProvider({ children }: { readonly children: ReactNode }) {
  const { bridge, store, timers, log } = useShop();
  const [printer] = useState(() => {
    const { bluetooth }: BluetoothPage = navigator;
    return createBluetoothPrinter({ devices: bridge() ? null : (bluetooth ?? null), store, timers, log });
  });
  return <BluetoothContext value={printer}>{children}</BluetoothContext>;
}

export function useBluetoothPrinter(): BluetoothPrinter {
  const printer = use(BluetoothContext);
  if (!printer) throw new Error('No BluetoothProvider above this component');
  return printer;
}
