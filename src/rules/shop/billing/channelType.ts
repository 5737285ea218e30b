// Which till made the bill. The pages still write the web application's channel
// type into every body; one rule puts it right on every road that a bill takes, so no report counts a sale twice.

import { EntityType } from '../../../contracts/outbox.ts';
import { routeOf } from '../../routes/routeTable.ts';
import { isRecord } from '../../values.ts';

/** A bill made on this computer. The request header of the same name is another thing and stays 101. */
export const DESKTOP_APP_CHANNEL_TYPE = 102;
/** What the pages write. */
export const WEB_CHANNEL_TYPE = 101;
const TABLET = 4;
const PHONE = 5;

export function desktopChannelOf(value: unknown): number {
  const channel = value == null || value === '' ? Number.NaN : Number(value);
  return channel === TABLET || channel === PHONE ? channel : DESKTOP_APP_CHANNEL_TYPE;
}

/** The body itself when nothing needs changing, else a copy. */
export function withDesktopChannel<T>(body: T): T {
  if (!isRecord(body)) return body;
  const channelType = desktopChannelOf(body.channelType);
  return body.channelType === channelType ? body : { ...body, channelType };
}

/** A new bill, the change of one, or a refund. */
export function isBillBodyRoute(method: string, path: string): boolean {
  const entityType = routeOf(method, path)?.entityType;
  return entityType === EntityType.Order || entityType === EntityType.Refund;
}
