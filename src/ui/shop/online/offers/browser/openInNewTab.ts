// Opens WhatsApp in a tab that has no access to the till's page.

/** Returns false when the browser blocked the tab. */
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
