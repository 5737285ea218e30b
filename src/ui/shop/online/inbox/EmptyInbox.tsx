import { ClipboardList } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { onlineOrdersSaid, onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { EmptyInbox as Empty } from './emptyInbox.ts';
import type { InboxDesk } from './inboxDesk.ts';

export interface EmptyInboxProps {
  readonly state: Empty;
  readonly pausedUntil: string;
  readonly storeUrl: string;
  readonly canManage: boolean;
  readonly desk: Pick<InboxDesk, 'refresh' | 'pause' | 'sendTestOrder' | 'tell'>;
  readonly onOpenStore: () => void;
}

export function EmptyInbox({ state, pausedUntil, storeUrl, canManage, desk, onOpenStore }: EmptyInboxProps) {
  const { t } = useLanguage();
  const { key, action, offersTest } = state;
  const share = async () => {
    if (storeUrl === '') return onOpenStore();
    try {
      await navigator.clipboard.writeText(storeUrl);
      desk.tell('success', onlineOrdersSaid('linkCopied'));
    } catch {
      desk.tell('info', { words: storeUrl }); // shown, so that it can be copied by hand
    }
  };
  const actions = {
    retry: desk.refresh,
    openOnlineStore: onOpenStore,
    turnOn: () => void desk.pause('off'),
    shareStoreLink: () => void share(),
  };
  return (
    <EmptyState compact icon={<ClipboardList />} title={onlineOrdersText(t, key, { time: pausedUntil })}>
      {action && (action !== 'turnOn' || canManage) && <Button onClick={actions[action]}>{onlineOrdersText(t, action)}</Button>}
      {offersTest && canManage && (
        <Button kind="outline" onClick={() => void desk.sendTestOrder()}>
          {onlineOrdersText(t, 'sendTestOrder')}
        </Button>
      )}
    </EmptyState>
  );
}
