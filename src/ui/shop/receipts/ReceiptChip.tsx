// Shown beside a bill's number in a list when only this computer has the bill so far, or when the server refused it.

import { useCallback, useSyncExternalStore } from 'react';
import { listedAs } from '../../../rules/shop/billing/uploadStatus.ts';
import type { BillHead } from '../../../rules/shop/receipts/billRecord.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesktopText } from '../../base/useDesktopText.tsx';
import { UploadChip } from '../../kit/says/UploadChip.tsx';
import type { DesktopKey } from '../../locales/desktop/english.ts';

const CHIPS: ReadonlyMap<string, { readonly key: DesktopKey; readonly tone: 'red' | 'amber' }> = new Map([
  ['rejected', { key: 'desktop.chipRejected', tone: 'red' }],
  ['notUploaded', { key: 'desktop.chipNotUploaded', tone: 'red' }],
]);
const WAITING = { key: 'desktop.chipNotUploadedYet', tone: 'amber' } as const;

export function ReceiptChip({ bill }: { readonly bill: BillHead }) {
  const { events, scheduler } = useShop();
  const { say } = useDesktopText();
  const subscribe = useCallback((changed: () => void) => events.on('zelmar:receiptsUpload', changed), [events]);
  const state = useSyncExternalStore(subscribe, () => scheduler.uploadStateOf(listedAs(bill))?.uploadState);
  if (!state || state === 'uploaded') return null;
  const { key, tone } = CHIPS.get(state) ?? WAITING;
  return <UploadChip tone={tone} text={say(key)} />;
}
