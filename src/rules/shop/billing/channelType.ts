// Which till made the bill, and which online order it belongs to. The pages still write the web application's channel
// type into every body; one rule puts it right on every road that a bill takes, so no report counts a sale twice.

import { isRecord, type JsonRecord } from '../../values.ts';

/** A bill made on this computer. The request header of the same name is another thing and stays 101. */
export const DESKTOP_APP_CHANNEL_TYPE = 102;
const TABLET = 4;
const PHONE = 5;

export const BILL_BODY_ROUTES: readonly string[] = Object.freeze([
  'POST /v3/sales/order/create',
  'PUT /v3/sales/order/update',
  'POST /v3/sales/order/refund',
]);

/** The words after "Online order #N" end the refusal: the cashier must know that nothing was saved. */
const ALREADY_BILLED = ' is already billed. This bill was NOT saved. Clear the cart to start a new bill.';
const NOTE_TAG = /^\s*Online #(\d{1,9})(?=$|\s|·)/;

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

const positiveInteger = (value: unknown): number | null => {
  const number = Number(value);
  return Number.isInteger(number) && number > 0 ? number : null;
};

export function onlineOrderIdOf(bill: JsonRecord): number | null {
  return positiveInteger(bill.onlineOrderId);
}

/** The order number that the online-order screen writes at the start of the note. */
export function noteOrderNoOf(bill: JsonRecord): number | null {
  return positiveInteger(NOTE_TAG.exec(String(bill.note ?? ''))?.[1]);
}

export function alreadyBilledText(orderNo: number | null): string {
  const order = orderNo !== null && orderNo > 0 ? `Online order #${orderNo}` : 'This online order';
  return order + ALREADY_BILLED;
}
