// WhatsApp opens beside the till, and gets no hold of its page.

/** Whether a window came back. */
export function openInNewTab(link: string): boolean {
  try {
    const tab = open(link, '_blank');
    if (tab) tab.opener = null;
    return tab !== null;
  } catch {
    return false; // blocked
  }
}

export const openLink = (link: string): void => void open(link, '_blank', 'noopener,noreferrer');
