// The script that runs in every window of the program before its page. It is put together as text, from functions that use
// nothing outside themselves and from the main process's names of the channels.

import { DesktopChannel, HandoverChannel, IpcChannel, PrintIpcChannel } from '../contracts/channels.ts';
import { type Channels, offerBridge } from './pageScripts/bridge.ts';
import { cleanStatus, cleanUpdate } from './pageScripts/cleanStatus.ts';
import { createDesktopStorage } from './pageScripts/desktopStorage.ts';
import { replaceStorages } from './pageScripts/pageStorages.ts';

const channels: Channels = { ipc: IpcChannel, desktop: DesktopChannel, print: PrintIpcChannel, handover: HandoverChannel };

export const PAGE_SCRIPT = `(port) => {
  const channels = ${JSON.stringify(channels)};
  const storages = (${replaceStorages})(port, channels.ipc, ${createDesktopStorage});
  (${offerBridge})(port, channels, storages, { cleanStatus: ${cleanStatus}, cleanUpdate: ${cleanUpdate} });
}`;
