// Registers everything that a page can call, before the first window opens, so that every call of a page is answered.

import { promises } from 'node:fs';
import { join } from 'node:path';
import {
  serveHandoverChannels,
  servePrintChannels,
  serveStorageChannels,
  serveSyncChannels,
  serveUpdateChannels,
} from '../channels/otherChannels.ts';
import { serveRequestChannel } from '../channels/requestChannel.ts';
import { createTrustedCalls } from '../channels/trustedCalls.ts';
import type { GuardProfile } from '../guards/guardProfile.ts';
import { createHandoverMain, HANDOVER_CALL_MS } from '../handover.ts';
import type { UpdateActions } from '../updates/updateActions.ts';
import type { UpdateRelay } from '../updates/updateRelay.ts';
import type { WorkerLink } from '../worker/workerLink.ts';
import type { PageSide } from './pageSide.ts';
import { dialogsOf, layerOf, type Standing } from './standing.ts';
import type { TillParts } from './tillParts.ts';

export interface ServedParts {
  readonly parts: TillParts;
  readonly profile: GuardProfile;
  readonly standing: Standing;
  readonly link: WorkerLink;
  readonly pages: PageSide;
  readonly updates: { readonly relay: UpdateRelay; readonly actions: UpdateActions };
}

export function serveChannels({ parts, profile, standing, link, pages, updates }: ServedParts): void {
  const { messages, printing: systemPrinting } = layerOf(standing);
  const { call, storage } = link;
  const dialogs = dialogsOf(standing);
  const answerCalls = createTrustedCalls(messages);
  const appWindow = () => standing.appWindow;
  const printing = () => standing.printing;
  const exportDir = join(profile.userDataDir, 'exports');

  serveRequestChannel({
    answerCalls,
    call,
    storage,
    dialogs,
    appWindow,
    exportDir,
    printing,
    offerUpdate: updates.actions.offerAtShiftClose,
    rememberPayment: pages.payments.remember,
  });
  serveSyncChannels(answerCalls, call);
  serveStorageChannels({ messages, storage, log: parts.log });
  servePrintChannels({ answerCalls, printing, systemPrinters: systemPrinting.printers });
  const handover = createHandoverMain({
    callWorker: (type, payload) => call(type, payload, { timeoutMs: HANDOVER_CALL_MS }),
    dialogs,
    getWindow: appWindow,
    fs: promises,
    exportDir,
  });
  serveHandoverChannels({ answerCalls, handover, storage });
  serveUpdateChannels({
    ...updates,
    answerCalls,
    call,
    online: link.status.online,
    updater: () => standing.updater,
    version: parts.version,
    profile,
  });
}
