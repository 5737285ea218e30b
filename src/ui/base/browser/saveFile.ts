// Offers a file from the server for saving. The program asks the user for the folder.

import type { ServerFile } from '../serverFile.ts';

const KEPT_MS = 60_000; // the program may still be reading it while the user looks for a folder

export function saveFile({ content, type, name }: ServerFile): void {
  const bytes = Uint8Array.from(atob(content), (sign) => sign.charCodeAt(0));
  const address = URL.createObjectURL(new Blob([bytes], { type }));
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), KEPT_MS);
}
