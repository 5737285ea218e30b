// How a reminder leaves the page: as a chat in the system's browser, and its file through the system's own share dialog, where there is one.

import { saveFile } from '../../../../base/browser/saveFile.ts';
import type { ServerFile } from '../../../../base/serverFile.ts';
import type { ReminderPage } from '../reminderDesk.ts';

function fileOf({ content, type, name }: ServerFile): File {
  return new File([Uint8Array.from(atob(content), (sign) => sign.charCodeAt(0))], name, { type });
}

export const reminderPage: ReminderPage = Object.freeze<ReminderPage>({
  openLink: (address) => void open(address, '_blank', 'noopener,noreferrer'),
  saveFile,
  canShare(file) {
    try {
      return 'share' in navigator && navigator.canShare({ files: [fileOf(file)] });
    } catch {
      return false; // older systems have `share` without `canShare`
    }
  },
  async share(file) {
    try {
      await navigator.share({ files: [fileOf(file)] });
      return true;
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return false;
      throw error;
    }
  },
});
