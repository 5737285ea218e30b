// The chat with the seller's support. Whoever answers there sees at once which shop writes, and from which version.

import { CHAT_HOSTS } from '../../../contracts/outsideHosts.ts';

/** Null for anything but a chat that the program lets out. `details` stand below the words that the link brings along. */
export function supportChatLink(given: string, details: readonly string[]): string | null {
  if (!URL.canParse(given)) return null; // the oldest browsers of a till have no URL.parse
  const url = new URL(given);
  if (url.protocol !== 'https:' || !CHAT_HOSTS.includes(url.host) || url.username || url.password) return null;
  const { searchParams } = url;
  const lines = [searchParams.get('text'), ...details].filter((line) => line);
  searchParams.delete('text');
  const rest = searchParams.size > 0 ? `${searchParams}&` : '';
  return `${url.origin}${url.pathname}?${rest}text=${encodeURIComponent(lines.join('\n'))}`;
}
