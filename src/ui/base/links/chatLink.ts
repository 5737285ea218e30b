import { CHAT_ADDRESS } from '../../../contracts/outsideHosts.ts';

/** Opens a chat with whomever the sender picks. */
export const whatsAppChatLink = (message: string): string => `${CHAT_ADDRESS}?text=${encodeURIComponent(message)}`;
