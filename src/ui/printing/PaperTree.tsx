import { type ReactNode, useCallback, useState } from 'react';
import { createPortal } from 'react-dom';

export interface PaperTreeProps {
  readonly css: string;
  /** In millimetres; all there is without one. */
  readonly width?: number;
  readonly children: ReactNode;
}

/** Paper on the screen: a tree of its own, which takes the paper's style along and lets none of the page's in. */
export function PaperTree({ css, width, children }: PaperTreeProps) {
  const [tree, setTree] = useState<ShadowRoot | null>(null);
  const grow = useCallback((paper: HTMLDivElement | null) => {
    if (paper) setTree(paper.shadowRoot ?? paper.attachShadow({ mode: 'open' }));
  }, []);
  return (
    <div ref={grow} style={width === undefined ? undefined : { inlineSize: `${width}mm` }}>
      {tree &&
        createPortal(
          <>
            <style>{css}</style>
            {children}
          </>,
          tree,
        )}
    </div>
  );
}
