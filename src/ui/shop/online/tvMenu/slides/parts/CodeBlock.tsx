import type { CSSProperties, ReactNode } from 'react';
import type { Scene } from '../scene.ts';

export interface CodeBlockProps {
  readonly scene: Scene;
  /** The width of the code, in 1920ths of the screen's width. */
  readonly size: number;
  /** The text beside the code; "Scan to order" when left out. */
  readonly words?: string;
  readonly children?: ReactNode;
}

/** The QR code of the store, with a text that says what to do with it. */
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
