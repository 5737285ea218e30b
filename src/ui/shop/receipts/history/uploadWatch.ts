// A bill that was read before its upload says "Not uploaded yet" until it is read again. The upload status tells when that is due.

import { PENDING_UPLOAD } from '../../../../rules/shop/billing/uploadStatus.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import type { Shop } from '../../../base/shop.ts';

/**
 * True when one of these bills has been uploaded since it was read, but only once for each bill: a discarded one no longer waits either, and
 * reading it again would change nothing.
 */
export type HasUploaded = (shown: readonly BillHead[]) => boolean;

export function createUploadWatch({ isPendingUpload }: Pick<Shop['status'], 'isPendingUpload'>): HasUploaded {
  const said = new Set<string>();
  return (shown) => {
    const waiting = shown.filter(({ syncState }) => syncState === PENDING_UPLOAD).flatMap(({ uuid }) => uuid ?? []);
    const gone = waiting.filter((uuid) => !isPendingUpload(uuid));
    const isNews = gone.some((uuid) => !said.has(uuid));
    for (const uuid of waiting) said.delete(uuid);
    for (const uuid of gone) said.add(uuid);
    return isNews;
  };
}
