// A receipt that is drawn but never seen: beside the page, at its full width. Printing takes a copy of it.

import type { Ref } from 'react';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';
import { receiptTemplateFor } from './receiptTemplates.tsx';
import { useCashierName } from './useCashierName.tsx';

export interface PrintableReceiptProps extends Pick<ReceiptTemplateProps, 'orderData' | 'business' | 'receiptSize'> {
  /** Gets what `printReceiptElement` prints. */
  readonly receiptRef: Ref<HTMLDivElement>;
  readonly receiptSettings: ReceiptTemplateProps['settings'];
  /** Whoever is signed in, where none is given. */
  readonly cashierName?: string;
}

const ASIDE = { position: 'absolute', left: '-9999px', top: 0 } as const;
/** A page that is read from the right would else scroll to it. */
const UNREACHED = { position: 'absolute', width: 0, height: 0, overflow: 'hidden' } as const;

export function PrintableReceipt({ receiptRef, receiptSettings, cashierName, ...receipt }: PrintableReceiptProps) {
  const signedIn = useCashierName();
  const Template = receiptTemplateFor(receiptSettings.templateId);
  return (
    <div style={UNREACHED} aria-hidden="true" inert>
      <div style={ASIDE}>
        <div ref={receiptRef}>
          <Template {...receipt} settings={receiptSettings} cashierName={cashierName || signedIn} />
        </div>
      </div>
    </div>
  );
}
