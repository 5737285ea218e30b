import type { Log } from '../../../../contracts/log.ts';
import type { BuildSettings } from '../../buildSettings.ts';
import { whatsAppChatLink } from '../../links/chatLink.ts';
import { shareAppMessage } from '../../shareMessage.ts';

/** Opens the system's share sheet; when there is none, or it fails, a WhatsApp chat. */
export async function shareApp(build: BuildSettings, phoneCode: string, log: Log): Promise<'share' | 'cancelled' | 'whatsapp'> {
  const text = shareAppMessage(build, phoneCode);
  if ('share' in navigator) {
    try {
      await navigator.share({ text });
      return 'share';
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return 'cancelled';
      log('share.failed', { error: String(error) });
    }
  }
  open(whatsAppChatLink(text), '_blank', 'noopener,noreferrer');
  return 'whatsapp';
}
