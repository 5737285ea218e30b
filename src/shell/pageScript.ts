// The script that stands in every window of ours before its page. Its parts are functions that use nothing from outside themselves; here
// they are put together as text, with the names of the channels as the main process has them.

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
