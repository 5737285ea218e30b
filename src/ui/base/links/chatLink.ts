import { CHAT_ADDRESS } from '../../../contracts/outsideHosts.ts';
import { digitsOf } from '../../../rules/values.ts';

/** Opens WhatsApp, where the sender picks the receiver. */
export const whatsAppChatLink = (message: string): string => `${CHAT_ADDRESS}?text=${encodeURIComponent(message)}`;

/** Opens the chat with a number; empty when there is none. */
export function whatsAppNumberLink(number: string | null, message = ''): string {
  const digits = digitsOf(number);
  if (digits === '') return '';
  return `${CHAT_ADDRESS}${digits}${message === '' ? '' : `?text=${encodeURIComponent(message)}`}`;
}
