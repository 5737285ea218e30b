import type { ReactNode, Ref } from 'react';
import type { PaperSize } from '../base/receipt/receiptForms.ts';
import { receiptFaces, receiptScreenCss } from './browser/paperStyle.ts';
import { PaperTree } from './PaperTree.tsx';

export interface PaperSheetProps {
  readonly paper: PaperSize;
  /** The element to pass to `printReceiptElement`. */
  readonly printRef?: Ref<HTMLDivElement>;
  readonly children: ReactNode;
}

/** A receipt on the screen as it prints. */
export function PaperSheet({ paper, printRef, children }: PaperSheetProps) {
  return (
    <>
      <style href="receipt-faces" precedence="low">
        {receiptFaces}
      </style>
      <PaperTree css={receiptScreenCss} width={paper.width}>
        <div ref={printRef}>{children}</div>
      </PaperTree>
    </>
  );
}
