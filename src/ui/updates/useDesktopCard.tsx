// The program's own entries of the settings menu.

import { Download, Info, RefreshCw, RotateCcw, Star } from 'lucide-react';
import { type ReactElement, type ReactNode, useState } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { useDesk } from '../base/useDesk.tsx';
import { useDesktopText } from '../base/useDesktopText.tsx';
import type { DesktopKey } from '../locales/desktop/english.ts';
import { AboutDialog } from './AboutDialog.tsx';
import type { AboutDialogStart } from './aboutDesk.ts';
import { createReadyDesk } from './readyDesk.ts';
import { downloadUpdateNow } from './updateDesk.ts';

export interface DesktopCardRow {
  readonly id: string;
  readonly text: string;
  readonly icon: ReactElement;
  readonly onOpen: () => void;
}

/** No rows outside the desktop application. */
export function useDesktopCard(): { readonly rows: readonly DesktopCardRow[]; readonly dialog: ReactNode } {
  const { bridge, status, log } = useShop();
  const { say } = useDesktopText();
  const [start, setStart] = useState<{ readonly by: AboutDialogStart } | null>(null); // null while the about dialog is closed
  const updates = bridge()?.update ?? null;
  const [, { readyVersion }] = useDesk(() => createReadyDesk({ updates, log }));
  if (!updates) return { rows: [], dialog: null };

  const row = (key: DesktopKey, icon: ReactElement, onOpen: () => void) => ({ id: key, text: say(key), icon, onOpen });
  const about = (key: DesktopKey, icon: ReactElement, by: AboutDialogStart) => row(key, icon, () => setStart({ by }));
  const restart = () => void downloadUpdateNow(updates, log);
  return {
    rows: [
      row('desktop.syncProblems', <RefreshCw />, status.openSyncProblems),
      about('desktop.checkForUpdates', <Download />, 'check'),
      about('desktop.whatsNew', <Star />, 'whatsNew'),
      ...(readyVersion === null ? [] : [row('desktop.updateRestart', <RotateCcw />, restart)]),
      about('desktop.aboutTitle', <Info />, null),
    ],
    dialog: start && <AboutDialog updates={updates} start={start.by} onClose={() => setStart(null)} />,
  };
}
