// The channel type tells which kind of device made a bill. The pages write the web application's type into every bill; these
// functions correct it wherever a bill passes, so that no report counts a sale twice.

import { EntityType } from '../../../contracts/outbox.ts';
import { routeOf } from '../../routes/routeTable.ts';
import { isRecord } from '../../values.ts';

/** For bills made on this computer. The request header of the same name has another meaning and stays 101. */
export const DESKTOP_APP_CHANNEL_TYPE = 102;
/** The type that the pages write. */
export const WEB_CHANNEL_TYPE = 101;
const TABLET = 4;
const PHONE = 5;

export function desktopChannelOf(value: unknown): number {
  const channel = value == null || value === '' ? Number.NaN : Number(value);
  return channel === TABLET || channel === PHONE ? channel : DESKTOP_APP_CHANNEL_TYPE;
}

/** Returns the body itself when its type is right, else a corrected copy. */
export function withDesktopChannel<T>(body: T): T {
  if (!isRecord(body)) return body;
  const channelType = desktopChannelOf(body.channelType);
  return body.channelType === channelType ? body : { ...body, channelType };
}

/** True for requests that create a bill, change one or make a refund. */
export function isBillBodyRoute(method: string, path: string): boolean {
  const entityType = routeOf(method, path)?.entityType;
  return entityType === EntityType.Order || entityType === EntityType.Refund;
}
