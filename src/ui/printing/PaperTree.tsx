import { type ReactNode, useCallback, useState } from 'react';
import { createPortal } from 'react-dom';

export interface PaperTreeProps {
  readonly css: string;
  /** In millimetres; by default the full width. */
  readonly width?: number;
  readonly children: ReactNode;
}

/**
 * Shows printed content on the screen, in a shadow tree of its own, so that the page's styles don't affect it and its own styles don't
 * affect the page.
 */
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
