import { useEffect, useSyncExternalStore } from 'react';
import { useCalls } from '../../../base/ShopProvider.tsx';

/** Whether the shop sends messages by WhatsApp; false until the setting has loaded. */
export function useWhatsAppSendingEnabled(): boolean {
  const { settings } = useCalls().whatsApp;
  useEffect(() => void settings.get(), [settings]);
  return useSyncExternalStore(settings.subscribe, () => settings.current()?.setting.enabled ?? false);
}
