import type { CSSProperties, ReactNode } from 'react';
import type { Scene } from '../scene.ts';

export interface CodeBlockProps {
  readonly scene: Scene;
  /** Of the picture, in parts of the screen's width. */
  readonly size: number;
  /** Beside the code; "Scan to order" without it. */
  readonly words?: string;
  readonly children?: ReactNode;
}

/** The code that opens the store, and what to do with it. */
export function CodeBlock({ scene: { qr, t }, size, words = t('scanToOrder'), children }: CodeBlockProps) {
  const style: CSSProperties & Record<'--q', number> = { '--q': size };
  return (
    qr && (
      <div className="code" style={style}>
        <img src={qr} alt="" />
        <div>
          {words}
          {children && <small>{children}</small>}
        </div>
      </div>
    )
  );
}
