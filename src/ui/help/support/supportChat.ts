// A chat with the seller's support. The first message names the shop and the program's version.

import { CHAT_HOSTS } from '../../../contracts/outsideHosts.ts';

/** Null when `given` is not an address that the program may open. `details` are added below the text that the link already contains. */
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
