// Draws a receipt at its full width outside the visible page, so that printing can take a copy of it.

import type { Ref } from 'react';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';
import { receiptTemplateFor } from './receiptTemplates.tsx';
import { useCashierName } from './useCashierName.tsx';

export interface PrintableReceiptProps extends Pick<ReceiptTemplateProps, 'orderData' | 'business' | 'receiptSize'> {
  /** Receives the element that `printReceiptElement` prints. */
  readonly receiptRef: Ref<HTMLDivElement>;
  readonly receiptSettings: ReceiptTemplateProps['settings'];
  /** The signed-in user when left out. */
  readonly cashierName?: string;
}

const ASIDE = { position: 'absolute', left: '-9999px', top: 0 } as const;
/** Without this box around it, a page in a right-to-left language would scroll to the receipt. */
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
