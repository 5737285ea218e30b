// A receipt on the screen as it prints. It stands in a tree of its own, which takes the paper's style along and lets none of the page's in.

import { type ReactNode, type Ref, useCallback, useState } from 'react';
import { createPortal } from 'react-dom';
import type { PaperSize } from '../base/receipt/receiptForms.ts';
import { receiptFaces, receiptScreenCss } from './browser/paperStyle.ts';

export interface PaperSheetProps {
  readonly paper: PaperSize;
  /** Gets what `printReceiptElement` prints. */
  readonly printRef?: Ref<HTMLDivElement>;
  readonly children: ReactNode;
}

export function PaperSheet({ paper, printRef, children }: PaperSheetProps) {
  const [tree, setTree] = useState<ShadowRoot | null>(null);
  const grow = useCallback((sheet: HTMLDivElement | null) => {
    if (sheet) setTree(sheet.shadowRoot ?? sheet.attachShadow({ mode: 'open' }));
  }, []);
  return (
    <div ref={grow} style={{ inlineSize: `${paper.width}mm` }}>
      <style href="receipt-faces" precedence="low">
        {receiptFaces}
      </style>
      {tree &&
        createPortal(
          <>
            <style>{receiptScreenCss}</style>
            <div ref={printRef}>{children}</div>
          </>,
          tree,
        )}
    </div>
  );
}
