// The page of the Sync problems window: a small page of its own, so that it opens at once and works whatever the sales screen does.

import { createRoot } from 'react-dom/client';
import type { Timers } from '../../contracts/clock.ts';
import type { DesktopRequest, RouterReply } from '../../contracts/requests.ts';
import { createSyncStatusStore, type SyncBridge } from '../base/status/syncStatusStore.ts';
import { baseLanguage } from '../locales/catalogText.ts';
import { textDirection } from '../locales/languages.ts';
import { syncProblemsStrings } from '../locales/syncProblems/catalog.ts';
import { onTillLeft } from '../session/cleanup/browser/signOutNews.ts';
import { createDesk } from './desk.ts';
import { SyncProblemsPage } from './SyncProblemsPage.tsx';
import { createWords } from './words.ts';

interface DesktopBridge extends SyncBridge {
  request(request: DesktopRequest): Promise<RouterReply>;
}

/** The bridge is absent when the page was opened outside the desktop app. */
const page: Window & { readonly zelmarDesktop?: DesktopBridge } = window;

const LOOK_AGAIN_MS = 60_000; // an item turns into a problem by its age alone

const chosen = baseLanguage(localStorage.getItem('posLanguage'));
const language = chosen in syncProblemsStrings ? chosen : 'en';
const words = createWords(language);
document.documentElement.lang = language;
document.documentElement.dir = textDirection(language);
document.title = words('title');

const timers: Timers = {
  setTimeout: (fn, ms) => window.setTimeout(fn, ms),
  clearTimeout: (handle) => window.clearTimeout(Number(handle)),
};

onTillLeft(() => window.close());

const root = createRoot(document.getElementById('page')!);
if (page.zelmarDesktop) {
  const desk = createDesk({ request: page.zelmarDesktop.request, timers });
  createSyncStatusStore(page).subscribe(desk.refreshSoon);
  window.setInterval(desk.refreshSoon, LOOK_AGAIN_MS);
  void desk.refresh();
  root.render(<SyncProblemsPage desk={desk} words={words} language={language} />);
} else {
  root.render(<p className="alone">{words('noBridge')}</p>);
}
