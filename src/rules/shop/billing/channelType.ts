// Which till made the bill. The pages still write the web application's channel
// type into every body; one rule puts it right on every road that a bill takes, so no report counts a sale twice.

import { isRecord } from '../../values.ts';

/** A bill made on this computer. The request header of the same name is another thing and stays 101. */
export const DESKTOP_APP_CHANNEL_TYPE = 102;
/** What the pages write. */
export const WEB_CHANNEL_TYPE = 101;
const TABLET = 4;
const PHONE = 5;

export const BILL_BODY_ROUTES: readonly string[] = Object.freeze([
  'POST /v3/sales/order/create',
  'PUT /v3/sales/order/update',
  'POST /v3/sales/order/refund',
]);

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

export function isBillBodyRoute(method: string, path: string): boolean {
  return BILL_BODY_ROUTES.includes(`${method.toUpperCase()} ${path.toLowerCase()}`);
}
