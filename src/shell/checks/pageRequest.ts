// The first check of every message of a page. Requests are checked by the data worker's rules, which the worker applies again.
// This file adds what only the main process knows: who sent the message, and how a file is sent from page to program.

import { APP_ORIGIN } from '../../contracts/channels.ts';
import { type AcceptedRequest, type RefusedRequest, validateRequest } from '../../rules/routes/pageRequests.ts';
import { ROUTES } from '../../rules/routes/routeTable.ts';
import { isRecord } from '../../rules/values.ts';

const OWN_PAGES = `${APP_ORIGIN}/`;

/**
 * True for the main frame of one of the program's own pages. The slash ends the host name, so that no other host, port or user
 * name can begin the same way. `isMainFrame` is missing when unknown.
 */
export function isTrustedSender(senderFrameUrl: unknown, isMainFrame?: boolean): boolean {
  return typeof senderFrameUrl === 'string' && senderFrameUrl.startsWith(OWN_PAGES) && isMainFrame !== false;
}

/** Checks a message of the request channel. An accepted request may be passed to the data worker unchanged. */
export function checkPageRequest(message: unknown): AcceptedRequest | RefusedRequest {
  return validateRequest(withFileBytes(message), { routeTable: ROUTES });
}

/**
 * Messages of pages are text, so the bridge sends an uploaded file in base64. It is turned back into bytes here, because as text
 * it would count towards the size limit of a request, which a photo of a menu would soon reach.
 */
function withFileBytes(message: unknown): unknown {
  if (!isRecord(message) || !isRecord(message.data) || !isRecord(message.data.file)) return message;
  const { file } = message.data;
  if (!isRecord(file.bytes) || typeof file.bytes.base64 !== 'string') return message;
  const bytes = Uint8Array.from(Buffer.from(file.bytes.base64, 'base64')).buffer;
  return { ...message, data: { ...message.data, file: { ...file, bytes } } };
}
