// The first thing that every message of a page meets. The rules for requests are those of the data worker, which asks them again;
// here stand the two things that only this side knows: who sent the message, and how a file travels from page to program.

import { APP_ORIGIN } from '../../contracts/channels.ts';
import { type AcceptedRequest, type RefusedRequest, validateRequest } from '../../rules/routes/pageRequests.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { isRecord } from '../../rules/values.ts';

const OWN_PAGES = `${APP_ORIGIN}/`;

/**
 * The main frame of one of our own pages. The slash ends the host, so no other host, port or user name can begin the same way.
 * `isMainFrame` is absent when nobody knows.
 */
export function isTrustedSender(senderFrameUrl: unknown, isMainFrame?: boolean): boolean {
  return typeof senderFrameUrl === 'string' && senderFrameUrl.startsWith(OWN_PAGES) && isMainFrame !== false;
}

/** What came over the page request channel. The accepted request may go on to the data worker as it is. */
export function checkPageRequest(message: unknown): AcceptedRequest | RefusedRequest {
  return validateRequest(withFileBytes(message), { routeTable: ROUTES });
}

/**
 * Messages of pages are text, so the bridge writes the bytes of an upload in base64. As bytes again they don't count as text of
 * the request, whose limit a photo of a menu would soon reach.
 */
function withFileBytes(message: unknown): unknown {
  if (!isRecord(message) || !isRecord(message.data) || !isRecord(message.data.file)) return message;
  const { file } = message.data;
  if (!isRecord(file.bytes) || typeof file.bytes.base64 !== 'string') return message;
  const bytes = Uint8Array.from(Buffer.from(file.bytes.base64, 'base64')).buffer;
  return { ...message, data: { ...message.data, file: { ...file, bytes } } };
}
