// Covers its positioned parent while nothing in it may be used, not by keyboard either, such as while a sale is being saved.

import { useLayoutEffect, useRef } from 'react';
import { makeDead } from '../base/browser/makeDead.ts';
import { useBusyWords } from '../base/busyWords.tsx';

export interface OverlayLoaderProps {
  readonly show: boolean;
  /** Without a text, the phrases of KitRoot take turns. */
  readonly text?: string;
}

export function OverlayLoader({ show, text = '' }: OverlayLoaderProps) {
  return show && <Overlay text={text} />;
}

function Overlay({ text }: { readonly text: string }) {
  const words = useBusyWords();
  const overlay = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const around = [...(overlay.current?.parentElement?.children ?? [])];
    return makeDead(around.filter((part) => part !== overlay.current));
  }, []);
  return (
    <div className="overlay" role="status" ref={overlay}>
      <div className="mark" aria-hidden="true">
        <b>Z</b>
        <i />
        <i />
      </div>
      {text || (
        <span className="turns">
          {words.map((word) => (
            <span key={word}>{word}</span>
          ))}
        </span>
      )}
    </div>
  );
}
